/*
 * Turns raw input into a switch of the console, either directly on a panel or through a boolean of
 * an animator. The panel's watcher polls keys, touches and gamepads in each update. The tap
 * variant instead listens to gestures: a start notes the time, and the end decides whether it was
 * a tap. The key variant polls as well, but gives way to text fields outside its own object.
 */
#include "client/ui/console/console_opening.h"

#include <algorithm>
#include <cmath>

#include "client/core/scene/or_throw.h"
#include "client/ui/input/click_dispatcher.h"
#include "client/ui/input/press_filters.h"
#include "foundation/commands/finder.h"
#include "platform/animation/animator.h"
#include "platform/app.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "platform/ui/text_input.h"

namespace client::ui {

void ConsoleInputWatcher::onStart() { OrThrow(innerPanel.Get()).SetActive(false); }

void ConsoleInputWatcher::ToggleConsole() {
  if (innerPanel) innerPanel->SetActive(!innerPanel->ActiveSelf());
}

void ConsoleInputWatcher::onUpdate() {
  if (isAskedFor(Platform::Main().Input())) ToggleConsole();
}

bool ConsoleInputWatcher::isAskedFor(const InputState& input) const {
  if (input.keys.Released(keyboardKey)) return true;
  // This also guards the gamepad test below, so the axes alone are enough only if `touchScreenReq`
  // is 0 or less.
  if (std::ranges::count(input.touches, TouchType::Direct, &InputState::Touch::type) < touchScreenReq) return false;

  // Requiring a new finger makes the gesture count once. With a requirement of 3, the third finger
  // toggles the panel, and holding all three does nothing more.
  const bool fingerCame = std::ranges::count(input.touches, TouchPhase::Began, &InputState::Touch::phase) > 0;
  const auto isDown = [](const InputState::Touch& touch) {
    return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled;
  };
  if (fingerCame && std::ranges::count_if(input.touches, isDown) >= touchScreenReq) return true;

  // Each axis may be deflected on a different gamepad.
  const auto isDeflected = [&](GamepadAxis axis) {
    return std::ranges::any_of(input.gamepads, [&](const auto& pad) { return std::abs(pad.Axis(axis)) > 1e-6f; });
  };
  // all_of() is true for an empty list, so without the first test resting fingers would toggle the
  // panel in every frame.
  return !joystickAxes.empty() && std::ranges::all_of(joystickAxes, isDeflected);
}

void ToggleParameter::Flip() {
  Animator& animator = OrThrow(Object().Find<Animator>());
  animator.SetBool(parameterName, !animator.GetBool(parameterName));
}

void ToggleParameterOnTap::onStart() {
  auto& multitouch = Finder::FindOrThrow<MultitouchInputManager>();
  // Read once here, so a later change of the dispatcher's timeout has no effect on this component.
  clickTimeout = Finder::FindOrThrow<ClickDispatcher>().clickTimeout;
  Gesture& tap = multitouch.GetGesture(tapCount);
  // The third listener rejects larger gestures: with a `tapCount` of 3, a fourth finger clears
  // `gestureActive`, and the end of the three-finger gesture is then ignored.
  listening = {
      tap.OnStarted.Listen([this] {
        startTime = Clock::Main().Time();
        gestureActive = true;
      }),
      tap.OnEnded.Listen([this](const Gesture& gesture) { ended(gesture); }),
      multitouch.GetGesture(tapCount + 1).OnStarted.Listen([this] { gestureActive = false; }),
  };
}

void ToggleParameterOnTap::ended(const Gesture& gesture) {
  if (!gestureActive || Clock::Main().Time() - startTime >= clickTimeout) return;
  if (!PressFilter::AllMatch(Object(), *gesture.GetTouches().front())) return;
  gestureActive = false;
  Flip();
}

void ToggleParameterOnKeyPress::onUpdate() {
  // While the user types into a text field elsewhere, the key is meant for the text.
  const SceneObject* typing = EventSystem::Current() ? EventSystem::Current()->Selected() : nullptr;
  // A field below this object doesn't block the key, so the combination still works while the user
  // types there.
  const auto* field = typing && !typing->IsBelow(Object()) ? typing->Find<TextInput>() : nullptr;
  if (field && field->IsFocused()) return;
  const auto& keys = Platform::Main().Input().keys;
  // For a combination of A and B, releasing B while A is held flips once. Releasing A afterwards
  // does nothing, because B is then neither held nor released. An empty combination never flips.
  if (std::ranges::any_of(keyCombination, [&](Key key) { return keys.Released(key); }) &&
      std::ranges::all_of(keyCombination, [&](Key key) { return keys.Held(key) || keys.Released(key); }))
    Flip();
}

DESCRIBE_RECORD(ConsoleInputWatcher, void, MEMBER(innerPanel, "innerPanel"), MEMBER(keyboardKey, "keyboardKey"),
                MEMBER(touchScreenReq, "touchScreenReq"), MEMBER(joystickAxes, "joystickAxes"),
                OPERATION(ToggleConsole, "ToggleConsole"))
DESCRIBE_RECORD(ToggleParameter, void, MEMBER(parameterName, "parameterName"), OPERATION(Flip, "Flip"))
DESCRIBE_RECORD(ToggleParameterOnTap, ToggleParameter, MEMBER(tapCount, "tapCount"))
DESCRIBE_RECORD(ToggleParameterOnKeyPress, ToggleParameter, MEMBER(keyCombination, "keyCombination"))

}  // namespace client::ui
