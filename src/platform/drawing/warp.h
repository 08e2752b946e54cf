#pragma once

#include <glm/mat3x3.hpp>

#include "platform/drawing/raster.h"

namespace platform {

// A picture as it looks on a tilted or turned surface. `toScreen` leads from the picture, (0,0) its upper left corner
// and (1,1) its lower right one, to pixels of the screen, to be divided by the third value: the distance. The answer
// holds what falls into `window`, whose place on the screen it narrows to what there is; none when nothing does. Edges
// are smooth, and straight lines straight.
//
// The picture's colours must have been multiplied by their opacity: see Premultiplied().
SurfacePtr Warp(const SDL_Surface& picture, const glm::mat3& toScreen, float near, Rect& window);

SurfacePtr Premultiplied(SurfacePtr surface);
SurfacePtr Unmultiplied(SurfacePtr surface);

// Leaves of such a picture what a clock's hand has passed over: `amount` of a whole turn from the top on.
void CutSector(SDL_Surface& surface, float amount, bool counterclockwise);

}  // namespace platform
