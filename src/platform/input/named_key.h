#pragma once

#include <string_view>
#include <variant>

#include "platform/input/input_state.h"

namespace platform {

// A key by its name, in any case and with or without spaces: "Escape", "left shift". Or a button of any gamepad, in the
// order of GamepadButton: "joystick button 0" to "joystick button 19".
class NamedKey {
 public:
  // Throws std::invalid_argument when nothing has this name.
  explicit NamedKey(std::string_view name);

  bool Held(const InputState& input) const;
  bool Pressed(const InputState& input) const;
  bool Released(const InputState& input) const;

 private:
  std::variant<Key, GamepadButton> which;
};

}  // namespace platform
