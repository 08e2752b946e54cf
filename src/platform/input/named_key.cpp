/*
 * Resolves a name to a key or gamepad button once, in the constructor, and then looks that up in
 * any InputState. The constructor throws for unknown names, so the queries need no case for them.
 * They differ only in the test that they pass to holds(), which chooses between the keyboard and
 * the gamepads.
 */
#include "platform/input/named_key.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <string>

namespace platform {
namespace {

using KeyOrButton = std::variant<Key, GamepadButton>;

// Changes only ASCII letters: "Left Shift" and "LeftShift" both become "leftshift".
std::string plain(std::string_view name) {
  std::string letters;
  for (const char letter : name)
    if (letter != ' ') letters += letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
  return letters;
}

// Keys are tried first. Buttons go by number, so "Joystick Button 0" is compared as
// "joystickbutton0".
KeyOrButton named(std::string_view name) {
  const std::string wanted = plain(name);
  for (const Key key : EnumUtil::Values<Key>())
    if (wanted == plain(EnumUtil::ToString(key))) return key;
  for (const GamepadButton button : EnumUtil::Values<GamepadButton>())
    if (wanted == fmt::format("joystickbutton{}", static_cast<int>(button))) return button;
  throw std::invalid_argument(fmt::format("There is no key \"{}\"", name));
}

// `test` is called with two different types of Buttons, so it has to be generic. Without a
// gamepad, a button's result is false.
template <class Test>
bool holds(const InputState& input, KeyOrButton which, Test test) {
  if (const Key* key = std::get_if<Key>(&which)) return test(input.keys, *key);
  return std::ranges::any_of(input.gamepads,
                             [&](const auto& pad) { return test(pad.buttons, std::get<GamepadButton>(which)); });
}

}  // namespace

NamedKey::NamedKey(std::string_view name) : which(named(name)) {}

bool NamedKey::Held(const InputState& input) const {
  return holds(input, which, [](const auto& all, auto one) { return all.Held(one); });
}

bool NamedKey::Pressed(const InputState& input) const {
  return holds(input, which, [](const auto& all, auto one) { return all.Pressed(one); });
}

bool NamedKey::Released(const InputState& input) const {
  return holds(input, which, [](const auto& all, auto one) { return all.Released(one); });
}

}  // namespace platform
