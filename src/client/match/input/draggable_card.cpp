#include "client/match/input/draggable_card.h"

#include <optional>

#include "client/core/scene/scene_objects.h"
#include "client/match/selection/responder.h"
#include "client/ui/views/view_manager.h"
#include "game/entities/entity_names.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/window.h"

namespace client::match {
namespace {

// A face has no place of its own: the unit that it hangs in is what moves.
UnitView* placedUnitOf(EntityView* view) {
  while (view && view->Parent() && view->Parent()->Data() == view->Data()) view = view->Parent();
  return dynamic_cast<UnitView*>(view);
}

vec3 pointerIn(SceneObject& space, const PointerData& pointer) {
  return vec3(ScreenToLocal(space, pointer.position).value_or(vec2(0)), 0);
}

}  // namespace

bool DraggableCard::liesInHand() const {
  return Data() && Data()->Parent() && Data()->Parent()->EntityName() == EntityNames::Hand;
}

bool DraggableCard::AllowSelectOnClick(const PointerData& pointer) const {
  return !liesInHand() || (selectOnClick && pointer.pointerID == PointerData::LeftButton);
}

bool DraggableCard::StartDrag(const PointerData& pointer) {
  KavonSelectionResponder& responder = KavonSelectionResponder::Get();
  unit = placedUnitOf(Parent());
  if (dragged || !unit || !liesInHand() || unit->Layer >= ViewLayers::Zarq) return false;
  if (unit->CurrentPosition()->MoveLayer >= MoveLayers::Moving || !responder.EntityIsSelectable(*Data())) return false;
  seeksTarget = responder.EntityHasLeafSelection(*Data());
  if (seeksTarget && !responder.AttemptSubmitSelection(Data()->ID())) return false;

  dragged = this;
  SceneObject& card = unit->Object();
  dragPosition = unit->Request({.Requester = unit->CurrentPosition()->Requester,
                                .Position = LocalTransform::Of(card),
                                .Parent = card.Parent(),
                                .MoveLayer = MoveLayers::ClickAndDrag});
  grip = dragPosition->Position.position - pointerIn(*card.Parent(), pointer);
  // The pointer has to find what lies under the card.
  GetComponentForced<CanvasGroup>(card).blocksRaycasts = false;
  return true;
}

void DraggableCard::UpdateDrag(const PointerData& pointer) {
  if (!dragPosition || !dragPosition->Parent) return;
  dragPosition->Position.position = pointerIn(*dragPosition->Parent, pointer) + grip;
  unit->UpdatePosition(*dragPosition);
}

void DraggableCard::StopDrag(const PointerData& pointer) {
  if (!dragPosition) return;
  letGo();
  KavonSelectionResponder& responder = KavonSelectionResponder::Get();
  if (seeksTarget) {
    if (!TapViewsAbove(pointer.currentRaycast.object.Get())) responder.AttemptCancel();
  } else if (pointer.position.y >= gutterScreenFraction * static_cast<float>(Window::Main().Size().y)) {
    responder.AttemptSubmitSelection(Data()->ID());
  }
}

void DraggableCard::letGo() {
  if (!dragPosition) return;
  dragPosition = nullptr;
  dragged = nullptr;
  if (unit) GetComponentForced<CanvasGroup>(unit->Object()).blocksRaycasts = true;
}

DESCRIBE_RECORD(DraggableCard, void, MEMBER(gutterScreenFraction, "gutterScreenFraction"),
                MEMBER(selectOnClick, "selectOnClick"))

}  // namespace client::match
