#pragma once

#include <deque>
#include <functional>
#include <string_view>

#include "platform/input/input_state.h"

namespace platform {

// Simulates mouse, fingers, keys and gamepads as a person would use them, with one entry for each frame:
//
//   Platform::Main().Script().Click({200, 300}).Type("Fox").Stroke(Key::Return);
//   Platform::Main().RunScript();
class InputScript {
 public:
  InputScript& Wait(int frames = 1);
  InputScript& Move(vec2 to);
  InputScript& Click(vec2 at, InputState::MouseButton button = InputState::MouseButton::Left);
  InputScript& Drag(vec2 from, vec2 to, int frames = 5);
  InputScript& Wheel(vec2 notches);
  InputScript& Tap(vec2 at, int fingerID = 0);
  InputScript& Swipe(vec2 from, vec2 to, int frames = 5, int fingerID = 0);
  InputScript& Stroke(Key key);
  InputScript& Type(std::string_view text);
  InputScript& Press(GamepadButton button);
  // Hold() and Tilt() hold a key, or an axis of the gamepad, for this many frames, and release it in the next one.
  InputScript& Hold(Key key, int frames);
  InputScript& Tilt(GamepadAxis axis, float value, int frames = 1);
  // Adds an entry for anything else that an input device can do in one frame.
  InputScript& Do(std::function<void(InputState&)> change);

  bool Ended() const { return entries.empty(); }
  // Applies the input of the next frame to `state`.
  void Play(InputState& state);

 private:
  std::deque<std::function<void(InputState&)>> entries;
};

}  // namespace platform
