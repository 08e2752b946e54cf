#pragma once

#include "platform/scene/canvas.h"

namespace platform {

// The canvas in whose order another one is drawn: itself, or one around it.
const Canvas& SortingCanvas(Canvas& canvas);

// Whether a canvas over the screen, in front of the object's own, has something at this point that pointers hit.
bool IsCoveredAt(const SceneObject& object, vec2 screenPoint);

}  // namespace platform
