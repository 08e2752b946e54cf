#pragma once

#include "platform/scene/canvas.h"

namespace platform {

// Returns the canvas whose sorting order applies to `canvas`: itself, or one around it.
const Canvas& SortingCanvas(Canvas& canvas);

// Returns whether the object is covered at this point by something that pointers hit. Only canvases that are drawn over
// the screen, and in front of the object's own canvas, can cover it.
bool IsCoveredAt(const SceneObject& object, vec2 screenPoint);

}  // namespace platform
