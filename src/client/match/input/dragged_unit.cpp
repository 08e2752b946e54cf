/*
 * Moves a unit view to the flight layer and keeps it at a fixed offset from the pointer through a
 * position request.
 */
#include "client/match/input/dragged_unit.h"

#include "client/ui/moves/spaces.h"
#include "client/ui/views/view_manager.h"
#include "platform/scene/canvas.h"

namespace client::match {
namespace {

vec3 pointerIn(SceneObject& space, vec2 point) { return vec3(ScreenToLocal(space, point).value_or(vec2(0)), 0); }

}  // namespace

DraggedUnit::DraggedUnit(UnitView& unit, Component& requester, vec2 grippedAt) : unit(&unit) {
  SceneObject& layer = *ViewManager::Get().flightLayer;
  SetParentAsSeen(unit.Object(), layer);
  LocalTransform place = LocalTransform::Of(unit.Object());
  place.rotation = LocalTransform().rotation;
  // Both points are in the layer's space, hence the reparenting first. A view at (120, 40) gripped
  // at (100, 50) gives (20, -10), which Follow() adds to each new pointer position.
  grip = place.position - pointerIn(layer, grippedAt);
  position = unit.Request(
      {.Requester = &requester, .Position = place, .Parent = &layer, .MoveLayer = MoveLayers::ClickAndDrag});
}

void DraggedUnit::Follow(vec2 pointer) {
  if (!IsHeld()) return;
  position->Position.position = pointerIn(*position->Parent, pointer) + grip;
  unit->UpdatePosition(*position);
}

}  // namespace client::match
