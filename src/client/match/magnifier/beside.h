#pragma once

#include "client/match/match.h"
#include "platform/geometry.h"
#include "runtime/scene_object.h"

namespace client::match {

// The lower left corner for a box that belongs to `anchor`: above it, or else below it, or else at its side towards the
// middle. It keeps a margin from the screen's edges; where it is too large for that, from the top and the right one.
vec2 CornerBeside(const Rect& anchor, vec2 box, vec2 screen);

// Puts a child of a screen canvas there. The anchor may be on any canvas, also one in the world. A panel that lies
// right above it isn't covered, either.
void PlaceBeside(SceneObject& box, const SceneObject& anchor);

// What an object on any canvas covers of the window, in pixels. A unit has no extent, so its pictures count.
Rect ScreenAreaOf(const SceneObject& object);

}  // namespace client::match
