#pragma once

#include "client/core/scene/placement.h"
#include "client/ui/ui.h"

// What stands in the world and what lies on a canvas over the screen have no space in common: the one counts in the
// world's units, the other in pixels. They meet in the camera's picture.

namespace client::ui {

// Takes a place in the space that `from` is in, and answers the one in the space of `to` that looks the same on the
// screen: in the world, as far from the camera as `to` is. Within one space that is the place itself.
GlobalTransform AsSeenFrom(const GlobalTransform& place, const SceneObject& from, const SceneObject& to);

// Where an object is seen, as the place of a child of `parent`.
LocalTransform PlaceUnder(const SceneObject& object, const SceneObject& parent);

// Moves an object to another parent; on the screen it stays where it is.
void SetParentAsSeen(SceneObject& object, SceneObject& parent);

}  // namespace client::ui
