#pragma once

#include <array>
#include <bitset>
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/util/enum_names.h"
#include "platform/geometry.h"

namespace platform {

VORN_ENUM(Key, None, Escape, Tab, Return, KeypadEnter, Space, Backspace, Delete, Insert, Home, End, PageUp, PageDown,
          Up, Down, Left, Right, LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, A, B, C, D, E, F,
          G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Digit0, Digit1, Digit2, Digit3, Digit4, Digit5,
          Digit6, Digit7, Digit8, Digit9, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, BackQuote, Other);

// The buttons of a gamepad by their places: South is the lowest of the four on the right. Few gamepads have the last
// five.
VORN_ENUM(GamepadButton, South, East, West, North, Back, Guide, Start, LeftStick, RightStick, LeftShoulder,
          RightShoulder, Up, Down, Left, Right, Extra, Paddle1, Paddle2, Paddle3, Paddle4);
VORN_ENUM(GamepadAxis, LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger);

VORN_ENUM(TouchPhase, Began, Moved, Stationary, Ended, Canceled);
// Direct: on the screen. Indirect: on a touch pad. An indirect touch doesn't point at anything; instead, the system
// moves the mouse with it.
VORN_ENUM(TouchType, Direct, Indirect);

// The state of the input devices in one frame, during which it doesn't change. If a button is pressed and released
// between two frames, both are recorded. Positions are pixels from the lower left corner of the window.
struct InputState {
  // A set of buttons or keys: which are held, which went down or up since the last frame, and how often.
  template <class E>
  struct Buttons {
    static constexpr std::size_t size = 128;
    std::bitset<size> held, pressed, released;
    std::array<std::uint8_t, size> changes{};

    bool Held(E which) const { return held[static_cast<std::size_t>(which)]; }
    bool Pressed(E which) const { return pressed[static_cast<std::size_t>(which)]; }
    bool Released(E which) const { return released[static_cast<std::size_t>(which)]; }
    bool Any() const { return held.any(); }
    int Changes(E which) const { return changes[static_cast<std::size_t>(which)]; }

    void Press(E which) { change(which, true, pressed); }
    void Release(E which) { change(which, false, released); }
    void NextFrame() {
      pressed.reset();
      released.reset();
      changes.fill(0);
    }

   private:
    void change(E which, bool down, std::bitset<size>& told) {
      const auto place = static_cast<std::size_t>(which);
      if (held[place] == down) return;
      held[place] = down;
      told[place] = true;
      ++changes[place];
    }
  };
  enum class MouseButton { Left, Right, Middle };

  struct Touch {
    int fingerID = 0;
    vec2 position{0};
    vec2 movement{0};  // since the last frame
    TouchPhase phase = TouchPhase::Began;
    // Whether the finger came and left between two frames. Its touch begins in this frame and ends in the next.
    bool brief = false;
    TouchType type = TouchType::Direct;
  };

  struct Gamepad {
    int id = 0;
    Buttons<GamepadButton> buttons;
    // Sticks go from -1 to 1, which is right or up. Triggers go from 0 to 1.
    std::array<float, 6> axes{};
    float Axis(GamepadAxis axis) const { return axes[static_cast<std::size_t>(axis)]; }
  };

  bool mousePresent = false;
  vec2 mouse{0};
  vec2 mouseMovement{0};
  vec2 wheel{0};  // in notches; y is positive away from the user
  Buttons<MouseButton> mouseButtons;
  // The fingers in the order in which they came. One that has left stays in the list for one frame, with the phase
  // Ended.
  std::vector<Touch> touches;
  Buttons<Key> keys;
  std::string typed;  // what was typed, as the keyboard's layout gives it, in UTF-8
  // One press of a key, or one repetition of a held key. Text fields need all of them, in their order.
  struct Stroke {
    Key key;
    std::size_t typedBefore;  // how many bytes of `typed` came before it
    // Whether Control and Shift were held at that moment. At the end of the frame they may be released again.
    bool control, shift;
  };
  std::vector<Stroke> strokes;
  std::vector<Gamepad> gamepads;

  // Adds the press of a key to `strokes`. All of `typed` came before it.
  void Strike(Key key) {
    const auto held = [this](Key one, Key other) { return keys.Held(one) || keys.Held(other); };
    strokes.push_back(
        {key, typed.size(), held(Key::LeftControl, Key::RightControl), held(Key::LeftShift, Key::RightShift)});
  }

  // Returns the first touch on the screen itself, not on a touch pad; nullptr if there is none.
  const Touch* FirstFinger() const;

  // Begins a new frame: keeps what is held, and clears what belonged to the last frame only.
  void NextFrame();
};

}  // namespace platform
