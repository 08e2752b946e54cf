/*
 * Queues simulated input as functions, one for each frame, and applies them to an InputState. The
 * building methods only append to `entries` and return the script, so calls can be chained and no
 * state changes until Play() runs the entry at the front. Entries leave movements, presses and
 * typed text in the state, so NextFrame() has to run between two calls of Play(), or these would
 * pile up. Longer gestures are made of Do(), Move() and Wait(), so their entries follow one
 * another and never overlap.
 */
#include "platform/input/input_script.h"

#include <algorithm>
#include <utility>

namespace platform {
namespace {

using Button = InputState::MouseButton;

// Movement is added up, so several moves in one frame count together. It has to be computed before
// `mouse` is overwritten.
void moveMouse(InputState& state, vec2 to) {
  state.mousePresent = true;
  state.mouseMovement += to - state.mouse;
  state.mouse = to;
}

// The pointer leads into `touches`, so it is only good until that list changes.
InputState::Touch* touchOf(InputState& state, int fingerID) {
  const auto found = std::ranges::find(state.touches, fingerID, &InputState::Touch::fingerID);
  return found == state.touches.end() ? nullptr : &*found;
}

// Adds a gamepad when there is none, so that a script can press its buttons without a real device.
InputState::Gamepad& firstPad(InputState& state) {
  return state.gamepads.empty() ? state.gamepads.emplace_back() : state.gamepads.front();
}

}  // namespace

const InputState::Touch* InputState::FirstFinger() const {
  const auto found = std::ranges::find(touches, TouchType::Direct, &Touch::type);
  return found == touches.end() ? nullptr : &*found;
}

void InputState::NextFrame() {
  mouseMovement = vec2(0);
  wheel = vec2(0);
  mouseButtons.NextFrame();
  keys.NextFrame();
  typed.clear();
  strokes.clear();
  for (Gamepad& pad : gamepads) pad.buttons.NextFrame();
  // Ended touches go before the loop below marks brief ones as Ended. In the other order, a brief
  // touch would vanish before its end was seen.
  std::erase_if(touches, [](const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
  });
  for (Touch& touch : touches) {
    touch.phase = touch.brief ? TouchPhase::Ended : TouchPhase::Stationary;
    touch.movement = vec2(0);
  }
}

InputScript& InputScript::Do(std::function<void(InputState&)> change) {
  entries.push_back(std::move(change));
  return *this;
}

void InputScript::Play(InputState& state) {
  if (entries.empty()) return;
  // The entry leaves the queue before it runs, so it isn't repeated if it throws.
  const auto change = std::move(entries.front());
  entries.pop_front();
  change(state);
}

InputScript& InputScript::Wait(int frames) {
  // Adds nothing for zero or less, which Hold() and Tilt() rely on when they last one frame.
  for (int frame = 0; frame < frames; ++frame) Do([](InputState&) {});
  return *this;
}

InputScript& InputScript::Move(vec2 to) {
  return Do([to](InputState& state) { moveMouse(state, to); });
}

InputScript& InputScript::Click(vec2 at, Button button) {
  Move(at);
  Do([button](InputState& state) { state.mouseButtons.Press(button); });
  // The mouse moves a little before the button is released, because no hand keeps it quite still.
  return Do([at, button](InputState& state) {
    moveMouse(state, at + vec2(-2, 1));
    state.mouseButtons.Release(button);
  });
}

// Takes `frames` + 3 entries: with 5 frames from x = 0 to x = 10, the mouse is placed at 0,
// pressed, moved to 2, 4, 6, 8 and 10, and released.
InputScript& InputScript::Drag(vec2 from, vec2 to, int frames) {
  Move(from);
  Do([](InputState& state) { state.mouseButtons.Press(Button::Left); });
  for (int frame = 1; frame <= frames; ++frame)
    Move(from + (to - from) * (static_cast<float>(frame) / static_cast<float>(frames)));
  return Do([](InputState& state) { state.mouseButtons.Release(Button::Left); });
}

InputScript& InputScript::Wheel(vec2 notches) {
  return Do([notches](InputState& state) { state.wheel += notches; });
}

// With 0 frames there are no moves: the finger comes in one frame and leaves in the next.
InputScript& InputScript::Tap(vec2 at, int fingerID) { return Swipe(at, at, 0, fingerID); }

InputScript& InputScript::Swipe(vec2 from, vec2 to, int frames, int fingerID) {
  Do([from, fingerID](InputState& state) { state.touches.push_back({fingerID, from, vec2(0), TouchPhase::Began}); });
  for (int frame = 1; frame <= frames; ++frame) {
    const vec2 place = from + (to - from) * (static_cast<float>(frame) / static_cast<float>(frames));
    Do([place, fingerID](InputState& state) {
      InputState::Touch* touch = touchOf(state, fingerID);
      // The finger may be gone by now, for example if another entry ended its touch.
      if (!touch) return;
      touch->movement = place - touch->position;
      touch->position = place;
      touch->phase = TouchPhase::Moved;
    });
  }
  return Do([fingerID](InputState& state) {
    if (InputState::Touch* touch = touchOf(state, fingerID)) touch->phase = TouchPhase::Ended;
  });
}

InputScript& InputScript::Stroke(Key key) { return Hold(key, 1); }

InputScript& InputScript::Hold(Key key, int frames) {
  // The key is pressed before Strike() looks at the held modifiers, so a stroke of LeftShift
  // itself counts as shifted. A held key isn't repeated.
  Do([key](InputState& state) {
    state.keys.Press(key);
    state.Strike(key);
  });
  Wait(frames - 1);
  return Do([key](InputState& state) { state.keys.Release(key); });
}

InputScript& InputScript::Type(std::string_view text) {
  while (!text.empty()) {
    // One character of UTF-8: its first byte, and the bytes that continue it.
    std::size_t length = 1;
    while (length < text.size() && (text[length] & 0xC0) == 0x80) ++length;
    // Each entry owns a copy of its character, because `text` may no longer exist when the script
    // is played.
    Do([character = std::string(text.substr(0, length))](InputState& state) { state.typed += character; });
    text.remove_prefix(length);
  }
  return *this;
}

InputScript& InputScript::Tilt(GamepadAxis axis, float value, int frames) {
  const auto tilt = [axis](float to) {
    return [axis, to](InputState& state) { firstPad(state).axes[static_cast<std::size_t>(axis)] = to; };
  };
  // NextFrame() keeps the axes as they are, so the stick stays tilted until the last entry sets it
  // to 0.
  return Do(tilt(value)).Wait(frames - 1).Do(tilt(0));
}

InputScript& InputScript::Press(GamepadButton button) {
  Do([button](InputState& state) { firstPad(state).buttons.Press(button); });
  return Do([button](InputState& state) { firstPad(state).buttons.Release(button); });
}

}  // namespace platform
