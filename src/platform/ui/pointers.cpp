#include "platform/ui/pointers.h"

#include <algorithm>
#include <utility>

#include "platform/app.h"
#include "platform/ui/event_system.h"
#include "platform/ui/pointer_events.h"
#include "platform/ui/text_input.h"
#include "platform/window/window.h"
#include "runtime/clock.h"

namespace platform {
namespace {

// Two quick taps of a finger that are at most this far apart, in pixels, are meant for the same place.
constexpr float fingersMiss = 30;
// How far a finger may move during a tap, in inches.
constexpr float fingersTremble = 0.1f;

}  // namespace

bool Pointers::Follow(EventSystem& events, bool somethingOpens) {
  isOpening = somethingOpens;
  if (liftedFinger) {
    if (const auto left = pointers.extract(*std::exchange(liftedFinger, std::nullopt))) lastFinger = left.mapped();
  }
  const InputState& input = Platform::Main().Input();
  const auto hasVanished = [&](const auto& pointer) {
    return pointer.first >= 0 && std::ranges::count(input.touches, pointer.first, &InputState::Touch::fingerID) == 0;
  };
  if (std::ranges::any_of(pointers, hasVanished)) Clear();
  const InputState::Touch* finger = input.FirstFinger();
  const auto down = std::ranges::count_if(input.touches, [](const InputState::Touch& touch) {
    const bool left = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
    return touch.type == TouchType::Direct && !left;
  });
  const bool inGesture = std::exchange(gesture, down > 1 || (gesture && down > 0));
  if (gesture && !inGesture) Clear();
  if (gesture || (inGesture && finger)) return true;

  if (finger)
    followFinger(events, *finger);
  else if (input.mousePresent)
    followMouse(events);
  return finger;
}

const PointerData* Pointers::Find(int pointerID) const {
  const auto found = pointers.find(pointerID);
  return found == pointers.end() ? nullptr : &found->second;
}

void Pointers::KeepFingersFromClicking() {
  for (auto& [id, pointer] : pointers)
    if (id >= 0) pointer.eligibleForClick = false;
}

void Pointers::Clear() {
  for (auto& [id, pointer] : std::exchange(pointers, {})) {
    pointer.currentRaycast = {};
    pointer.takenAway = true;
    ReleasePointer(pointer, true);
  }
  restsAt = vec2(nowhere);
}

PointerData& Pointers::pointerOf(int pointerID, vec2 position) {
  auto [entry, isNew] = pointers.try_emplace(pointerID);
  PointerData& pointer = entry->second;
  pointer.used = false;
  pointer.pointerID = pointerID;
  pointer.delta = isNew ? vec2(0) : position - pointer.position;
  pointer.position = position;
  return pointer;
}

void Pointers::followFinger(EventSystem& events, const InputState::Touch& touch) {
  const bool isNew = !pointers.contains(touch.fingerID);
  PointerData& pointer = pointerOf(touch.fingerID, touch.position);
  events.RaycastAll(pointer.position, hits);
  pointer.currentRaycast = TopmostHit(hits);
  const float threshold = std::max(events.dragThreshold, fingersTremble * Window::Main().DotsPerInch());
  if (isNew) {
    pointer.lastPressed = lastFinger.lastPressed;
    pointer.clickTime = lastFinger.clickTime;
    pointer.pressPosition = lastFinger.pressPosition;
  }
  if (isNew || touch.phase == TouchPhase::Began) {
    press(events, pointer, true);
  } else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
    release(pointer, threshold, true);
    liftedFinger = touch.fingerID;
  } else {
    MovePointer(pointer);
    DragPointer(pointer, threshold);
  }
}

void Pointers::followMouse(EventSystem& events) {
  using Button = InputState::MouseButton;
  const InputState& input = Platform::Main().Input();
  events.RaycastAll(input.mouse, hits);
  const PointerHit hit = TopmostHit(hits);
  constexpr std::pair<Button, int> buttons[] = {{Button::Left, PointerData::LeftButton},
                                                {Button::Right, PointerData::RightButton},
                                                {Button::Middle, PointerData::MiddleButton}};
  for (const auto& [button, id] : buttons) {
    PointerData& pointer = pointerOf(id, input.mouse);
    pointer.button = button;
    const PointerHit before = std::exchange(pointer.currentRaycast, hit);
    if (button == Button::Left) rest(events, pointer, before.object.Get());
    // A slow frame may hold several clicks.
    int changes = input.mouseButtons.Changes(button);
    bool held = input.mouseButtons.Held(button) != (changes % 2 == 1);
    while (changes-- > 0) {
      held = !held;
      held ? press(events, pointer, false) : release(pointer, events.dragThreshold, false);
    }
    if (button == Button::Left) MovePointer(pointer);
    DragPointer(pointer, events.dragThreshold);
    if (button == Button::Left) ScrollPointer(pointer, input.wheel);
  }
}

void Pointers::press(EventSystem& events, PointerData& pointer, bool arrives) {
  const PointerHit under = pointer.currentRaycast;
  const bool isMouse = pointer.pointerID < 0;
  isFirst = false;  // if the press isn't ignored, aimOf() sets this
  if (isOpening && !(isMouse && restsOn == under.object)) return;
  SceneObject* const aim = aimOf(events, pointer);
  // A press outside of the selected object ends the selection.
  SceneObject* const selects = HandlerFor<SelectHandler>(aim);
  const bool isElsewhere = selects || aim == under.object.Get();
  if (isElsewhere && selects != events.Selected()) events.Select(nullptr);
  if (aim && pointer.button == PointerData::Button::Left) events.OnPress.Raise(*aim);
  pointer.currentRaycast.object = aim;
  // Two clicks at different places are no double click: in a text, the second one only moves the caret. In a password,
  // the place doesn't matter, because nobody sees what is there.
  const auto* field = pointer.lastPressed ? pointer.lastPressed->Find<TextInput>() : nullptr;
  const float samePlace = isMouse ? events.dragThreshold : fingersMiss;
  if (!(field && field->password) && glm::distance(pointer.pressPosition, pointer.position) > samePlace)
    pointer.lastPressed = nullptr;
  PressPointer(pointer, arrives);
  pointer.currentRaycast = under;
  // After a press with a pointer, only text fields stay selected, because they need the keys.
  if (events.Selected() && !events.Selected()->Find<TextInput>()) events.Select(nullptr);
}

// Releases a pointer. A slow frame may contain the end of a drag, or even a whole drag, together with the release. So
// the pointer's last movement is handled first, except in two cases:
//
// - The dragged object has a DragEndHandler. It handles the end of the drag itself.
// - The window lost the focus while the button was held, for example because another window came in front.
void Pointers::release(PointerData& pointer, float threshold, bool leaves) {
  pointer.takenAway = pointer.position == vec2(-1);
  const SceneObject* const dragged = pointer.dragging ? pointer.dragObject.Get() : nullptr;
  const bool hearsOfEnd = dragged && Handles<DragEndHandler>(*dragged);
  if (!pointer.takenAway && !hearsOfEnd) DragPointer(pointer, threshold);
  // The second press of a double click must follow within a certain time, which began with the first press. If the
  // first press becomes a click now, the time begins again, because a click only takes effect at the release.
  const SceneObject* const clicked = HandlerFor<ClickHandler>(pointer.currentRaycast.object.Get());
  if (isFirst && !pointer.dragging && clicked && clicked == pointer.Pressed().Get()) awaitSecond();
  // If the first press became a drag instead of a click, the next one can't be the second of a double click, however
  // soon it follows. Resetting `secondUntil` keeps aimOf() from ignoring objects that have just appeared.
  if (isFirst && pointer.dragging && !pointer.Pressed()) secondUntil = 0;
  ReleasePointer(pointer, leaves);
}

// Returns the object that the user means by a press. Usually, this is the topmost object under the pointer.
//
// But the second press of a double click is meant for what the user saw at the first press. If another object has
// appeared there since, returns its nearest ancestor that was already under the pointer at the first press, or nullptr
// if there is none.
SceneObject* Pointers::aimOf(const EventSystem& events, const PointerData& pointer) {
  SceneObject* const under = pointer.currentRaycast.object.Get();
  const float samePlace = pointer.pointerID >= 0 ? fingersMiss : events.dragThreshold;
  const bool isSecond =
      runtime::Clock::Main().AnimationTime() < secondUntil && glm::distance(pointer.position, pressedAt) <= samePlace;
  SceneObject* const aim = isSecond ? pressed.Nearest(under) : under;
  isFirst = aim == under;
  if (!isFirst) return aim;
  pressed.Look(under);
  pressedAt = pointer.position;
  awaitSecond();
  return under;
}

// Starts the time in which another press may be the second one of a double click. The first press may open something,
// which can cause a slow frame. AnimationTime() advances by at most 0.05 s in such a frame, so the time doesn't run out
// before the user sees the result.
void Pointers::awaitSecond() { secondUntil = runtime::Clock::Main().AnimationTime() + slowestDoubleClick; }

// Updates what the mouse rests on. `before` is what lay under it in the last frame.
void Pointers::rest(const EventSystem& events, const PointerData& mouse, const SceneObject* before) {
  SceneObject* const under = mouse.currentRaycast.object.Get();
  const auto hasLeftWhatItWasOn = [&] {
    if (under == before || mouse.delta == vec2(0)) return false;
    events.RaycastAll(mouse.position - mouse.delta, hits);
    return TopmostHit(hits).object.Get() == before;
  };
  SceneObject* on = restedOn.Nearest(under);
  if (on != under && (glm::distance(mouse.position, restsAt) > events.dragThreshold || hasLeftWhatItWasOn()))
    on = under;
  if (on == under) restsAt = mouse.position;
  if (on != restsOn.Get()) restedOn.Look(on);
  restsOn = on;
}

}  // namespace platform
