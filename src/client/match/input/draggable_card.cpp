#include "client/match/input/draggable_card.h"

#include <cmath>
#include <numbers>
#include <optional>
#include <string>

#include "client/match/hud/prompt_line.h"
#include "client/match/nodes/selection.h"
#include "client/match/selection/offers.h"
#include "client/match/selection/responder.h"
#include "client/ui/views/view_manager.h"
#include "foundation/localization/localizer.h"
#include "game/entities/entity_names.h"
#include "platform/animation/tween.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/window/window.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

// Returns the unit view to which `view` belongs. The view of a card's face has no position of its own, because it is
// only a part of the unit view.
UnitView* placedUnitOf(EntityView* view) {
  while (view && view->Parent() && view->Parent()->Data() == view->Data()) view = view->Parent();
  return dynamic_cast<UnitView*>(view);
}

}  // namespace

bool DraggableCard::liesInHand() const {
  return Data() && Data()->Parent() && Data()->Parent()->EntityName() == EntityNames::Hand;
}

bool DraggableCard::AllowSelectOnClick(const PointerData& pointer) const {
  return !liesInHand() || (selectOnClick && pointer.pointerID == PointerData::LeftButton);
}

void DraggableCard::HandleIgnoredClick() {
  KavonSelectionResponder& responder = KavonSelectionResponder::Get();
  // The card can't be chosen now, or only in the question's prompt. Submit it anyway: this is refused, and the prompt
  // line then says why.
  if (responder.AsksInPrompt() || !responder.EntityIsSelectable(*Data()))
    return void(responder.AttemptSubmitSelection(Data()->ID()));
  if (!hopOnClick || !hopping.Ended()) return;
  const std::string how =
      L::LT(responder.EntityHasLeafSelection(*Data()) ? "prompts.refused.dragto" : "prompts.refused.drag");
  for (auto* line : Scenes::Main().FindAll<SelectionPromptRenderer>()) line->Explain(how);
  constexpr float height = 30;
  hopping = Start(RealTween(
      0.3,
      [this](float way) {
        const float lift = height * std::sin(way * std::numbers::pi_v<float>);
        TransformOf(Object()).SetLocalPosition({0, lift, 0});
      },
      Ease::Linear));
}

bool DraggableCard::StartDrag(const PointerData& pointer) {
  KavonSelectionResponder& responder = KavonSelectionResponder::Get();
  UnitView* const unit = placedUnitOf(Parent());
  if (dragged || !unit || !liesInHand() || unit->Layer >= ViewLayers::Zarq) return false;
  if (unit->CurrentPosition()->MoveLayer >= MoveLayers::Moving) return false;
  // A click may have chosen the card already, so that only its target is missing. The second press of a double click
  // begins no drag, because its end would put the card back.
  const SelectionNode* step = Selection::Get().CurrentChoice();
  const bool isChosen = step && ChosenFirst(*step) == Data()->ID() && !responder.HasJustChosen(Data()->ID());
  if (!isChosen && !responder.EntityIsSelectable(*Data())) return false;
  seeksTarget = isChosen || responder.EntityHasLeafSelection(*Data());
  if (seeksTarget && !isChosen && !responder.AttemptSubmitSelection(Data()->ID())) return false;

  dragged = this;
  held.emplace(*unit, *this, pointer.pressPosition);
  return true;
}

void DraggableCard::UpdateDrag(const PointerData& pointer) {
  if (held) held->Follow(pointer.position);
}

void DraggableCard::StopDrag(const PointerData& pointer) {
  if (!held) return;
  letGo();
  KavonSelectionResponder& responder = KavonSelectionResponder::Get();
  if (seeksTarget) {
    if (!TapViewsAbove(pointer.currentRaycast.object.Get())) responder.AttemptCancel();
  } else if (!pointer.takenAway &&
             pointer.position.y >= gutterScreenFraction * static_cast<float>(Window::Main().Size().y)) {
    responder.AttemptSubmitSelection(Data()->ID());
  }
}

void DraggableCard::letGo() {
  if (!held) return;
  held.reset();
  dragged = nullptr;
}

void AbleImageRaycastDuringCardDrag::onUpdate() {
  for (const Ref<Graphic>& image : imagesRaycastsToEnableDuringCardDrag)
    if (image) image->raycastTarget = DraggableCard::CurrentlyDraggedCard();
}

DESCRIBE_RECORD(DraggableCard, void, MEMBER(gutterScreenFraction, "gutterScreenFraction"),
                MEMBER(selectOnClick, "selectOnClick"), MEMBER(hopOnClick, "hopOnClick"))
DESCRIBE_RECORD(AbleImageRaycastDuringCardDrag, void,
                MEMBER(imagesRaycastsToEnableDuringCardDrag, "imagesRaycastsToEnableDuringCardDrag"))

}  // namespace client::match
