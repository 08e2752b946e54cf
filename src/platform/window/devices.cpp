#include "platform/window/devices.h"

#include <SDL.h>

#include <algorithm>
#include <optional>
#include <string_view>
#include <utility>

#include "platform/window/screen.h"

namespace platform {
namespace {

constexpr std::pair<SDL_Keycode, Key> keyTable[] = {
    {SDLK_ESCAPE, Key::Escape},
    {SDLK_TAB, Key::Tab},
    {SDLK_RETURN, Key::Return},
    {SDLK_KP_ENTER, Key::KeypadEnter},
    {SDLK_SPACE, Key::Space},
    {SDLK_BACKSPACE, Key::Backspace},
    {SDLK_DELETE, Key::Delete},
    {SDLK_INSERT, Key::Insert},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right},
    {SDLK_LSHIFT, Key::LeftShift},
    {SDLK_RSHIFT, Key::RightShift},
    {SDLK_LCTRL, Key::LeftControl},
    {SDLK_RCTRL, Key::RightControl},
    {SDLK_LALT, Key::LeftAlt},
    {SDLK_RALT, Key::RightAlt},
    {SDLK_BACKQUOTE, Key::BackQuote},
    {SDLK_AC_BACK, Key::Escape},
};

Key keyOf(const SDL_Keysym& pressed) {
  const SDL_Keycode code = pressed.sym;
  const auto from = [&](SDL_Keycode first, Key key) { return static_cast<Key>(static_cast<int>(key) + code - first); };
  if (code >= SDLK_a && code <= SDLK_z) return from(SDLK_a, Key::A);
  if (code >= SDLK_0 && code <= SDLK_9) return from(SDLK_0, Key::Digit0);
  if (code >= SDLK_F1 && code <= SDLK_F12) return from(SDLK_F1, Key::F1);
  // A key with a Greek or Cyrillic letter counts as the Latin letter in its place, so that shortcuts work.
  if (code > 127 && pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z)
    return static_cast<Key>(static_cast<int>(Key::A) + pressed.scancode - SDL_SCANCODE_A);
  const auto* found = std::ranges::find(keyTable, code, &std::pair<SDL_Keycode, Key>::first);
  return found == std::end(keyTable) ? Key::Other : found->second;
}

// In the order of SDL_GameControllerButton. Buttons beyond this list are ignored.
constexpr GamepadButton padButtons[] = {
    GamepadButton::South,      GamepadButton::East,         GamepadButton::West,          GamepadButton::North,
    GamepadButton::Back,       GamepadButton::Guide,        GamepadButton::Start,         GamepadButton::LeftStick,
    GamepadButton::RightStick, GamepadButton::LeftShoulder, GamepadButton::RightShoulder, GamepadButton::Up,
    GamepadButton::Down,       GamepadButton::Left,         GamepadButton::Right,         GamepadButton::Extra,
    GamepadButton::Paddle1,    GamepadButton::Paddle2,      GamepadButton::Paddle3,       GamepadButton::Paddle4,
};

InputState::Gamepad& padOf(InputState& state, int id) {
  const auto found = std::ranges::find(state.gamepads, id, &InputState::Gamepad::id);
  if (found != state.gamepads.end()) return *found;
  return state.gamepads.emplace_back(InputState::Gamepad{.id = id});
}

// On a Mac, a click with the left button counts as a right click if Control is held when the button is pressed. It
// doesn't matter whether Control is still held when the button is released.
bool isControlClick(const SDL_MouseButtonEvent& event, const InputState& state) {
  static const bool isMac = std::string_view(SDL_GetPlatform()) == "Mac OS X";
  if (!isMac || event.button != SDL_BUTTON_LEFT) return false;
  return event.state == SDL_PRESSED ? (SDL_GetModState() & KMOD_CTRL) != 0
                                    : !state.mouseButtons.Held(InputState::MouseButton::Left);
}

void takeMouseButton(const SDL_MouseButtonEvent& event, InputState& state) {
  using Button = InputState::MouseButton;
  const bool isRight = event.button == SDL_BUTTON_RIGHT || isControlClick(event, state);
  const Button button = isRight ? Button::Right : event.button == SDL_BUTTON_LEFT ? Button::Left : Button::Middle;
  if (event.button > SDL_BUTTON_RIGHT) return;
  event.state == SDL_PRESSED ? state.mouseButtons.Press(button) : state.mouseButtons.Release(button);
}

void takeKey(const SDL_KeyboardEvent& event, InputState& state) {
  const Key key = keyOf(event.keysym);
  if (event.state == SDL_RELEASED) return state.keys.Release(key);
  state.Strike(key);
  if (!event.repeat) state.keys.Press(key);
}

// Returns the number of a finger. SDL numbers each touch anew, but here the first finger is 0 while it is down, the
// next one 1, and so on.
int numberOf(const SDL_TouchFingerEvent& event) {
  static std::vector<std::optional<SDL_FingerID>> down;
  auto finger = std::ranges::find(down, event.fingerId);
  if (finger == down.end()) finger = std::ranges::find(down, std::optional<SDL_FingerID>());
  if (finger == down.end()) finger = down.insert(finger, std::nullopt);
  *finger = event.type == SDL_FINGERUP ? std::nullopt : std::optional(event.fingerId);
  return static_cast<int>(finger - down.begin());
}

void takeFinger(const SDL_TouchFingerEvent& event, vec2 position, InputState& state) {
  const bool onTouchPad = event.touchId && SDL_GetTouchDeviceType(event.touchId) > SDL_TOUCH_DEVICE_DIRECT;
  const int id = numberOf(event);
  if (event.type == SDL_FINGERDOWN) {
    state.touches.push_back(
        {.fingerID = id, .position = position, .type = onTouchPad ? TouchType::Indirect : TouchType::Direct});
    return;
  }
  // The list may still have an earlier finger of this number, which was lifted.
  const auto touch = std::ranges::find_if(state.touches, [&](const InputState::Touch& other) {
    return other.fingerID == id && !other.brief && other.phase != TouchPhase::Ended;
  });
  if (touch == state.touches.end()) return;
  touch->movement += position - touch->position;
  touch->position = position;
  if (event.type == SDL_FINGERUP && touch->phase == TouchPhase::Began) {
    touch->brief = true;
  } else if (event.type == SDL_FINGERUP) {
    touch->phase = TouchPhase::Ended;
  } else if (touch->phase == TouchPhase::Stationary) {
    touch->phase = TouchPhase::Moved;
  }
}

}  // namespace

void TakeInput(const SDL_Event& event, const Screen& screen, InputState& state) {
  switch (event.type) {
    case SDL_MOUSEMOTION: {
      const vec2 position = screen.ToPixels({event.motion.x, event.motion.y});
      state.mousePresent = true;
      state.mouseMovement += position - state.mouse;
      state.mouse = position;
      break;
    }
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      state.mousePresent = true;
      state.mouse = screen.ToPixels({event.button.x, event.button.y});
      takeMouseButton(event.button, state);
      break;
    case SDL_WINDOWEVENT:
      // When the mouse leaves the window, SDL keeps the pointer at the edge, where it would still point at something.
      if (event.window.event == SDL_WINDOWEVENT_LEAVE && !state.mouseButtons.Any()) state.mouse = vec2(-1);
      // A user who is called away during a drag hasn't dropped anything, so the touches are removed, not ended.
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) state.touches.clear();
      // SDL doesn't report a button that is released over another window in front, so all buttons are released now.
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST && state.mouseButtons.Any()) {
        state.mouse = vec2(-1);
        using enum InputState::MouseButton;
        for (const auto button : {Left, Right, Middle}) state.mouseButtons.Release(button);
      }
      break;
    case SDL_MOUSEWHEEL: {
      const float direction = event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.0f : 1.0f;
      state.wheel += vec2(event.wheel.preciseX, event.wheel.preciseY) * direction;
      break;
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      takeKey(event.key, state);
      break;
    case SDL_TEXTINPUT:
      state.typed += event.text.text;
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      takeFinger(event.tfinger, screen.FractionToPixels({event.tfinger.x, event.tfinger.y}), state);
      break;
    case SDL_CONTROLLERDEVICEADDED:
      if (SDL_GameController* pad = SDL_GameControllerOpen(event.cdevice.which))
        padOf(state, SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(pad)));
      break;
    case SDL_CONTROLLERDEVICEREMOVED:
      if (SDL_GameController* pad = SDL_GameControllerFromInstanceID(event.cdevice.which)) SDL_GameControllerClose(pad);
      std::erase_if(state.gamepads, [&](const auto& pad) { return pad.id == event.cdevice.which; });
      break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP: {
      if (event.cbutton.button >= std::size(padButtons)) break;
      auto& buttons = padOf(state, event.cbutton.which).buttons;
      const GamepadButton button = padButtons[event.cbutton.button];
      event.cbutton.state == SDL_PRESSED ? buttons.Press(button) : buttons.Release(button);
      break;
    }
    case SDL_CONTROLLERAXISMOTION: {
      if (event.caxis.axis >= SDL_CONTROLLER_AXIS_MAX) break;
      const bool pointsDown =
          event.caxis.axis == SDL_CONTROLLER_AXIS_LEFTY || event.caxis.axis == SDL_CONTROLLER_AXIS_RIGHTY;
      const float value = std::max(static_cast<float>(event.caxis.value) / 32767, -1.0f);
      padOf(state, event.caxis.which).axes[event.caxis.axis] = pointsDown ? -value : value;
      break;
    }
    default:
      break;
  }
}

}  // namespace platform
