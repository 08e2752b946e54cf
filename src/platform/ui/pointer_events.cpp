#include "platform/ui/pointer_events.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "platform/ui/event_handlers.h"
#include "runtime/clock.h"

namespace platform {
namespace {

SceneObject* commonAncestor(SceneObject* one, const SceneObject* other) {
  if (!other) return nullptr;
  while (one && one != other && !other->IsBelow(*one)) one = one->Parent();
  return one;
}

// When the button went down for the click that is being handled.
std::optional<double> pressBegan;

void forgetPress(PointerData& pointer) {
  pointer.eligibleForClick = false;
  pointer.SetPressed(nullptr);
  pointer.rawPressed = nullptr;
}

}  // namespace

double PressStartTime() { return pressBegan.value_or(runtime::Clock::Main().UnscaledTime()); }

PointerHit TopmostHit(const std::vector<PointerHit>& hits) {
  const auto found = std::ranges::find_if(
      hits, [](const PointerHit& hit) { return hit.object && hit.object->Layer != LayerOfNoPointer; });
  return found == hits.end() ? PointerHit() : *found;
}

void HoverPointer(PointerData& pointer, SceneObject* target) {
  if (!target || !pointer.entered) {
    // The list is emptied first, because a handler may cause another change of it.
    for (const Ref<SceneObject>& object : std::exchange(pointer.hovered, {}))
      Send(object.Get(), &ExitHandler::PointerExited, pointer);
    if (!target) {
      pointer.entered = nullptr;
      return;
    }
  }
  if (pointer.entered.Get() == target) return;

  SceneObject* const common = commonAncestor(pointer.entered.Get(), target);
  for (SceneObject* left = pointer.entered.Get(); left && left != common; left = left->Parent()) {
    Send(left, &ExitHandler::PointerExited, pointer);
    std::erase(pointer.hovered, Ref<SceneObject>(left));
  }
  pointer.entered = target;
  for (SceneObject* entered = target; entered && entered != common; entered = entered->Parent()) {
    Send(entered, &EnterHandler::PointerEntered, pointer);
    pointer.hovered.emplace_back(entered);
  }
}

void PressPointer(PointerData& pointer, bool arrives) {
  SceneObject* const target = pointer.currentRaycast.object.Get();
  pointer.eligibleForClick = true;
  pointer.delta = vec2(0);
  pointer.dragging = false;
  pointer.useDragThreshold = true;
  pointer.pressPosition = pointer.position;
  pointer.pressRaycast = pointer.currentRaycast;
  if (arrives) HoverPointer(pointer, target);

  SceneObject* pressed = SendUpward(target, &PressHandler::PointerPressed, pointer);
  if (!pressed) pressed = HandlerFor<ClickHandler>(target);
  const double now = runtime::Clock::Main().UnscaledTime();
  const bool again = pressed == pointer.lastPressed.Get() && now - pointer.clickTime < doubleClickTime;
  pointer.clickCount = again ? pointer.clickCount + 1 : 1;
  pointer.clickTime = now;
  pointer.SetPressed(pressed);
  pointer.rawPressed = target;

  pointer.dragObject = HandlerFor<DragHandler>(target);
  Send(pointer.dragObject.Get(), &DragPrepareHandler::DragPrepared, pointer);
}

void ReleasePointer(PointerData& pointer, bool leaves) {
  SceneObject* const target = pointer.currentRaycast.object.Get();
  SceneObject* const pressed = pointer.Pressed().Get();
  Send(pressed, &ReleaseHandler::PointerReleased, pointer);
  if (pointer.eligibleForClick && pressed && HandlerFor<ClickHandler>(target) == pressed) {
    pressBegan = pointer.clickTime;
    Send(pressed, &ClickHandler::Clicked, pointer);
    pressBegan.reset();
  } else if (pointer.dragObject && pointer.dragging) {
    SendUpward(target, &DropHandler::Dropped, pointer);
  }
  forgetPress(pointer);
  // A double click depends on the time between two clicks, not on how long each of them takes.
  if (!pointer.dragging) pointer.clickTime = runtime::Clock::Main().UnscaledTime();
  if (pointer.dragging) Send(pointer.dragObject.Get(), &DragEndHandler::DragEnded, pointer);
  pointer.dragging = false;
  pointer.dragObject = nullptr;

  // A handler may have hidden objects under the pointer, so `hovered` may be out of date. To update it, the pointer
  // leaves all objects, and then enters the target and its ancestors again. A pointer that disappears, like a lifted
  // finger, only leaves.
  HoverPointer(pointer, nullptr);
  if (!leaves) HoverPointer(pointer, target);
}

void MovePointer(PointerData& pointer) { HoverPointer(pointer, pointer.currentRaycast.object.Get()); }

void DragPointer(PointerData& pointer, float threshold) {
  SceneObject* const dragged = pointer.dragObject.Get();
  if (!dragged || pointer.delta == vec2(0)) return;
  if (!pointer.dragging) {
    // A user who moves the mouse a little while clicking a row of a list doesn't want to drag the list.
    const SceneObject* pressed = pointer.pointerID < 0 ? pointer.Pressed().Get() : nullptr;
    const bool staysOnRow =
        pressed && pressed != dragged && HandlerFor<ClickHandler>(pointer.currentRaycast.object.Get()) == pressed;
    if (staysOnRow) threshold *= 2;
    if (pointer.useDragThreshold && glm::distance(pointer.pressPosition, pointer.position) < threshold) return;
    Send(dragged, &DragBeginHandler::DragBegan, pointer);
    if (!pointer.dragObject) return;  // the handler has refused the drag
    pointer.dragging = true;
  }
  // If another object than the dragged one was pressed, it is released now and won't be clicked.
  if (pointer.Pressed().Get() != dragged) {
    Send(pointer.Pressed().Get(), &ReleaseHandler::PointerReleased, pointer);
    forgetPress(pointer);
  }
  Send(dragged, &DragHandler::Dragged, pointer);
}

void ScrollPointer(PointerData& pointer, vec2 notches) {
  pointer.scrollDelta = notches;
  if (notches != vec2(0)) SendUpward(pointer.currentRaycast.object.Get(), &ScrollHandler::Scrolled, pointer);
}

}  // namespace platform
