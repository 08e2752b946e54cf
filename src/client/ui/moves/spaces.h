#pragma once

#include "client/core/scene/placement.h"
#include "client/ui/ui.h"

// Converts places between the world and canvases over the screen. They have no common space, because the world has its
// own units and a canvas counts in pixels. So a place is converted to where it looks the same to the camera.

namespace client::ui {

// Converts `place` from the space of `from` to the space of `to`, so that it looks the same on the screen. A space is
// the 3D world or a canvas over the screen. In the 3D world, the result is as far from the camera as `to`. If both
// objects are in the same space, returns `place` unchanged.
GlobalTransform AsSeenFrom(const GlobalTransform& place, const SceneObject& from, const SceneObject& to);

// Returns the place that a child of `parent` must have to appear at the same position and in the same size on the
// screen as `object`.
LocalTransform PlaceUnder(const SceneObject& object, const SceneObject& parent);

// Moves an object to another parent; on the screen it stays where it is.
void SetParentAsSeen(SceneObject& object, SceneObject& parent);

}  // namespace client::ui
