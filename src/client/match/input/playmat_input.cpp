#include "client/match/input/playmat_input.h"

#include <utility>

#include "client/match/input/pointer_effects.h"
#include "client/match/selection/responder.h"
#include "client/ui/audio/sounds.h"
#include "client/ui/views/entity_view.h"
#include "foundation/commands/finder.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

bool liesInDeadGroup(const SceneObject* object) {
  for (; object; object = object->Parent())
    if (const auto* group = object->Find<CanvasGroup>(); group && !group->interactable) return true;
  return false;
}

bool hasRead(const PointerData& pointer) {
  return pointer.pointerID >= 0 && Clock::Main().UnscaledTime() - pointer.clickTime > HoldToRead;
}

const QuibClickEventPlaySound* soundsOf(IDraggableObject& dragged) {
  return dynamic_cast<Component&>(dragged).Object().Find<QuibClickEventPlaySound>();
}

}  // namespace

bool TapViewsAbove(SceneObject* object) {
  auto* responder = Finder::TryFind<KavonSelectionResponder>();
  for (EntityID tried; responder && object; object = object->Parent()) {
    const auto* view = object->Find<EntityView>();
    if (!view || !view->Data() || std::exchange(tried, view->EntityId()) == view->EntityId()) continue;
    if (!responder->AttemptSubmitSelection(tried)) continue;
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
  if (hasRead(pointer)) return;
  auto* draggable = pressed->FindAbove<IDraggableObject>();
  const bool counts = !draggable || draggable->AllowSelectOnClick(pointer);
  if (!counts) draggable->ClickedInVain();
  const Ref<const ClickFXAnimator> effects = pressed->FindAbove<ClickFXAnimator>();
  const bool chose = counts && TapViewsAbove(pressed);
  if (effects) effects->HandleClickEvent(chose);
}

void PlaymatPhysicsInput::DragBegan(PointerData& pointer) {
  if (currentDrag || !pointer.rawPressed) return;
  auto* draggable = pointer.rawPressed->FindAbove<IDraggableObject>();
  if (!draggable || !draggable->StartDrag(pointer)) return;
  currentDrag = draggable;
  if (const auto* sounds = soundsOf(*draggable)) sounds->PlayStartDrag();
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

void PlaymatPhysicsInput::Submitted(EventData&) { TapViewsAbove(&Object()); }

DESCRIBE_RECORD(PlaymatPhysicsInput, void)

}  // namespace client::match
