/*
 * Answers what the person does with keys, pointers and gamepads, by looking up input ids in the
 * bindings. Each query that reads devices goes through devicesOf(), so switching gamepads off
 * takes effect everywhere at once. onUpdate() also keeps track of whether a gamepad was used last.
 */
#include "client/ui/navigation/input_detector.h"

#include <algorithm>
#include <cmath>

#include "platform/app.h"
#include "platform/scene/scene_json.h"

namespace client::ui {
namespace {

// Returns the state of all input devices, without the gamepads while those are switched off.
const InputState& devicesOf(const InputDetector& detector) {
  const InputState& all = Platform::Main().Input();
  if (detector.GamepadInputEnabled) return all;
  // One copy serves all calls, and each call overwrites it while gamepads are off. So use the
  // returned reference at once, and don't keep it for a later frame.
  static InputState others;
  others = all;
  others.gamepads.clear();
  return others;
}

// The least tilt that counts as use. A worn stick doesn't quite return to its center, and must not take over from the
// mouse.
constexpr float tilted = 0.5f;

bool isUsed(const InputState::Gamepad& pad) {
  // Tilt counts in both directions, but only beyond the limit: -0.6 is use, 0.5 isn't.
  return pad.buttons.pressed.any() || std::ranges::any_of(pad.axes, [](float tilt) { return std::abs(tilt) > tilted; });
}

}  // namespace

bool InputDetector::IsHotkey(std::string_view inputId) const { return std::ranges::count(Hotkeys, inputId) > 0; }

bool InputDetector::IsHoldable(std::string_view inputId) const {
  return std::ranges::count(HoldableButtons, inputId) > 0;
}

bool InputDetector::ButtonWasPressed(std::string_view inputId) const {
  return counts(inputId) && bindings->Pressed(devicesOf(*this), inputId);
}

bool InputDetector::ButtonWasReleased(std::string_view inputId) const {
  return counts(inputId) && bindings->Released(devicesOf(*this), inputId);
}

bool InputDetector::ButtonIsDown(std::string_view inputId) const {
  return counts(inputId) && bindings->Held(devicesOf(*this), inputId);
}

float InputDetector::GetAxisValue(std::string_view inputId) const {
  return counts(inputId) ? bindings->Axis(devicesOf(*this), inputId) : 0;
}

bool InputDetector::GetAnyGamepadButtonPressed() const {
  return std::ranges::any_of(devicesOf(*this).gamepads, [](const auto& pad) { return pad.buttons.pressed.any(); });
}

bool InputDetector::GetAnyGamepadAxisMoved() const {
  // The values come from GetAxisValue(), so an axis that counts() turns down reads as 0 and never
  // seems moved.
  return std::ranges::any_of(gamepadOnlyAxes,
                             [&](const std::string& id) { return std::abs(GetAxisValue(id)) > tilted; });
}

bool InputDetector::GetAnyPointerUsed() const {
  const InputState& input = devicesOf(*this);
  // Unlike a stick, the mouse has no threshold here: the slightest movement is use.
  return input.FirstFinger() || input.mouseButtons.pressed.any() || input.mouseMovement != vec2(0) ||
         input.wheel != vec2(0);
}

void InputDetector::onUpdate() {
  const InputState& input = devicesOf(*this);
  // The order matters: if a key and a gamepad are used in the same frame, the gamepad wins. With
  // gamepads switched off, the list is empty, so the flag is cleared. Using the mouse leaves it as
  // it is while a gamepad is connected.
  if (input.keys.pressed.any() || input.gamepads.empty()) gamepadWasLast = false;
  if (std::ranges::any_of(input.gamepads, isUsed)) gamepadWasLast = true;
}

DESCRIBE_RECORD(InputDetector, void, MEMBER(Buttons, "buttons"), MEMBER(Axes, "axes"), MEMBER(Hotkeys, "hotkeys"),
                MEMBER(HoldableButtons, "holdableButtons"), MEMBER(gamepadOnlyAxes, "gamepadOnlyAxes"),
                MEMBER(HotkeysEnabled, "hotkeysEnabled"), MEMBER(GamepadInputEnabled, "gamepadInputEnabled"))

}  // namespace client::ui
