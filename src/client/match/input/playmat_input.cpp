#include "client/match/input/playmat_input.h"

#include <utility>

#include "client/match/board/board_pointer.h"
#include "client/match/camera/camera_input.h"
#include "client/match/input/pointer_effects.h"
#include "client/match/selection/responder.h"
#include "client/ui/audio/sounds.h"
#include "client/ui/views/entity_view.h"
#include "foundation/commands/finder.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "platform/ui/selectable.h"

namespace client::match {
namespace {

bool liesInDeadGroup(const SceneObject* object) {
  for (; object; object = object->Parent())
    if (const auto* group = object->Find<CanvasGroup>(); group && !group->interactable) return true;
  return false;
}

const ClickAndDragInputHandler* handlerOf(const SceneObject& pressed) {
  return pressed.FindAbove<ClickAndDragInputHandler>();
}

bool isBlocked(const SceneObject& pressed) { return handlerOf(pressed) && handlerOf(pressed)->IsBlocker; }

const QuibClickEventPlaySound* soundsOf(IDraggableObject& dragged) {
  return dynamic_cast<Component&>(dragged).Object().Find<QuibClickEventPlaySound>();
}

}  // namespace

bool TapViewsAbove(SceneObject* object) {
  auto* responder = Finder::TryFind<KavonSelectionResponder>();
  // If the player has pressed a control, such as a button, it has already played its own sound.
  const bool isHeard = object && object->FindAbove<Selectable>();
  for (EntityID tried; responder && object; object = object->Parent()) {
    const auto* view = object->Find<EntityView>();
    if (!view || !view->Data() || std::exchange(tried, view->EntityId()) == view->EntityId()) continue;
    if (!responder->AttemptSubmitSelection(tried)) continue;
    if (isHeard) return true;
    if (const auto* sounds = object->Find<QuibClickEventPlaySound>()) {
      sounds->PlayClick();
    } else {
      AudioUtil::Play("Button");
    }
    return true;
  }
  return false;
}

void PlaymatPhysicsInput::Clicked(PointerData& pointer) {
  SceneObject* const pressed = pointer.rawPressed.Get();
  if (!pressed || pointer.dragging || pointer.button != PointerData::Button::Left || liesInDeadGroup(pressed)) return;
  const auto* board = Finder::TryFind<QuibClickAndDrag>();
  if (isBlocked(*pressed) || (board && board->disableSelections)) return;
  auto* draggable = pressed->FindAbove<IDraggableObject>();
  const bool counts = !draggable || draggable->AllowSelectOnClick(pointer);
  if (!counts) draggable->HandleIgnoredClick();
  const Ref<const ClickFXAnimator> effects = pressed->FindAbove<ClickFXAnimator>();
  const Ref<const ClickAndDragInputHandler> handler = handlerOf(*pressed);
  const auto* view = pressed->FindAbove<EntityView>();
  const EntityID clicked = view ? view->EntityId() : EntityID();
  if (board && counts) board->HandleClick(*pressed);
  const bool chose = counts && TapViewsAbove(pressed);
  if (!chose && clicked && handler) handler->OnClick.Raise(clicked);
  if (effects) effects->HandleClickEvent(chose);
}

void PlaymatPhysicsInput::DragBegan(PointerData& pointer) {
  if (currentDrag || !pointer.rawPressed || isBlocked(*pointer.rawPressed)) return;
  if (const auto* board = Finder::TryFind<QuibClickAndDrag>(); board && board->disableSelections) return;
  // If the pressed object can't be dragged now, try the objects that contain it. For example, if a piece can't be
  // dragged, the player drags the board.
  for (const SceneObject* object = pointer.rawPressed.Get(); object && !currentDrag; object = object->Parent())
    if (auto* draggable = object->Find<IDraggableObject>(); draggable && draggable->StartDrag(pointer))
      currentDrag = draggable;
  if (!currentDrag) {
    // Nothing can be dragged. If `dragObject` is nullptr, the press still counts as a click, although the pointer has
    // moved. This is wanted in two cases:
    // - The player has pressed another control, such as a button beside the cards.
    // - The player has used a mouse to press something that a prompt offers.
    //
    // In all other cases, the press must not count. For example, a finger that swipes over cards must not choose one,
    // because the player is only looking for other cards.
    const bool isMouseInPrompt = pointer.pointerID < 0 && Object().Find<Selectable>();
    if (pointer.Pressed().Get() != &Object() || isMouseInPrompt) pointer.dragObject = nullptr;
    return;
  }
  if (const auto* sounds = soundsOf(*currentDrag)) sounds->PlayStartDrag();
}

void PlaymatPhysicsInput::Dragged(PointerData& pointer) {
  if (currentDrag) currentDrag->UpdateDrag(pointer);
}

void PlaymatPhysicsInput::DragEnded(PointerData& pointer) {
  const Ref<IDraggableObject> dragged = std::exchange(currentDrag, nullptr);
  if (!dragged) return;
  if (const auto* sounds = soundsOf(*dragged)) sounds->PlayStopDrag();
  dragged->StopDrag(pointer);
}

void PlaymatPhysicsInput::Submitted(EventData& data) {
  // If the player has moved the selected thing out of sight, the press only brings the camera back to it, because
  // nobody means to choose what they can't see.
  if (const auto* camera = Object().Find<CameraFollowsSelection>(); camera && camera->ComeBack()) return;
  if (const auto* board = Finder::TryFind<QuibClickAndDrag>()) board->HandleClick(Object());
  data.used = TapViewsAbove(&Object());
}

DESCRIBE_RECORD(ClickAndDragInputHandler, void, MEMBER(IsBlocker, "isBlocker"), MEMBER(OnClick, "onClick"))
DESCRIBE_RECORD(PlaymatPhysicsInput, void)

}  // namespace client::match
