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

// Of a gamepad, by where they lie: South is the lower one of the four at the right. Few pads have the last five.
VORN_ENUM(GamepadButton, South, East, West, North, Back, Guide, Start, LeftStick, RightStick, LeftShoulder,
          RightShoulder, Up, Down, Left, Right, Extra, Paddle1, Paddle2, Paddle3, Paddle4);
VORN_ENUM(GamepadAxis, LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger);

VORN_ENUM(TouchPhase, Began, Moved, Stationary, Ended, Canceled);
// Direct: on the screen. Indirect: on a touch pad, so it points at nothing; the system moves the mouse by it.
VORN_ENUM(TouchType, Direct, Indirect);

// What the input devices do. There is one state a frame, and it stays the same for the whole of it; a press and a
// release that fall into one frame both show. Positions are pixels from the lower left corner of the window.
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
    // It came and left between two frames: it begins in this one and ends in the next.
    bool brief = false;
    TouchType type = TouchType::Direct;
  };

  struct Gamepad {
    int id = 0;
    Buttons<GamepadButton> buttons;
    // From -1 to 1; sticks are positive to the right and upwards, triggers from 0 on.
    std::array<float, 6> axes{};
    float Axis(GamepadAxis axis) const { return axes[static_cast<std::size_t>(axis)]; }
  };

  bool mousePresent = false;
  vec2 mouse{0};
  vec2 mouseMovement{0};
  vec2 wheel{0};  // notches; y is positive away from the person
  Buttons<MouseButton> mouseButtons;
  // The fingers, in the order in which they came; one that left shows once more.
  std::vector<Touch> touches;
  Buttons<Key> keys;
  std::string typed;  // what was typed, as the keyboard's layout gives it, in UTF-8
  // The pressed keys in the order of pressing, with the repetitions of a held key: what editing a text needs.
  struct Stroke {
    Key key;
    std::size_t typedBefore;  // how many bytes of `typed` came before it
    // Whether these were down: by the end of the frame they may be up again.
    bool control, shift;
  };
  std::vector<Stroke> strokes;
  std::vector<Gamepad> gamepads;

  // Adds a stroke, after all that was typed so far.
  void Strike(Key key) {
    const auto held = [this](Key one, Key other) { return keys.Held(one) || keys.Held(other); };
    strokes.push_back(
        {key, typed.size(), held(Key::LeftControl, Key::RightControl), held(Key::LeftShift, Key::RightShift)});
  }

  // The first of the touches that is on the screen, or none.
  const Touch* FirstFinger() const;

  // Leaves what is held, and forgets what belonged to the last frame only.
  void NextFrame();
};

}  // namespace platform
