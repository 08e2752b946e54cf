/*
 * Answers whether a named input is held, pressed or released, and how far its axis is pushed, from
 * the keys, gamepads and mouse in an InputState. The queries look up their binding with find() and
 * then apply a small test to its sources. Read() fills the bindings from a JSON file.
 */
#include "platform/input/input_bindings.h"

#include <algorithm>
#include <cmath>

#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace platform {
namespace {

constexpr float stickAtRest = 0.2f;

// These are generic because keys, gamepad buttons and mouse buttons are of different types, and
// any() applies the same test to each.
constexpr auto held = [](const auto& buttons, auto which) { return buttons.Held(which); };
constexpr auto pressed = [](const auto& buttons, auto which) { return buttons.Pressed(which); };
constexpr auto released = [](const auto& buttons, auto which) { return buttons.Released(which); };

template <class Test>
bool any(const InputState& input, const InputSources& sources, Test test) {
  for (const InputState::Gamepad& pad : input.gamepads)
    if (std::ranges::any_of(sources.gamepad, [&](GamepadButton button) { return test(pad.buttons, button); }))
      return true;
  return std::ranges::any_of(sources.keys, [&](Key key) { return test(input.keys, key); }) ||
         (sources.mouse && test(input.mouseButtons, InputState::MouseButton::Left));
}

// The binding's own sources are its positive side. For a button query, both sides count alike.
template <class Test>
bool eitherSide(const InputState& input, const InputBinding& binding, Test test) {
  return any(input, binding, test) || any(input, binding.negative, test);
}

}  // namespace

bool InputBindings::Held(const InputState& input, std::string_view name) const {
  return eitherSide(input, find(name), held);
}

bool InputBindings::Pressed(const InputState& input, std::string_view name) const {
  return eitherSide(input, find(name), pressed);
}

bool InputBindings::Released(const InputState& input, std::string_view name) const {
  return eitherSide(input, find(name), released);
}

float InputBindings::Axis(const InputState& input, std::string_view name) const {
  const InputBinding& binding = find(name);
  const auto pull = [&](const InputSources& side) {
    // A source that reports a press counts in full even if it isn't held.
    return any(input, side, held) || any(input, side, pressed) ? 1.0f : 0.0f;
  };
  // Both sides at once cancel out: 1 - 1 = 0.
  float value = pull(binding) - pull(binding.negative);
  // A stick at 0.15 is ignored, and one at 0.3 adds the full 0.3. Gamepads and buttons add up, so
  // a held button and a stick at 0.5 make 1.5, which is clamped to 1.
  for (const InputState::Gamepad& pad : input.gamepads)
    if (binding.axis && std::abs(pad.Axis(*binding.axis)) > stickAtRest) value += pad.Axis(*binding.axis);
  return std::clamp(value, -1.0f, 1.0f);
}

const InputBinding& InputBindings::find(std::string_view name) const {
  if (const InputBinding* binding = bindings.Find(name)) return *binding;
  // Remembers the name, so that a query repeated in each frame logs its error only once.
  if (!Missing() && std::ranges::find(unknown, name) == unknown.end()) {
    unknown.emplace_back(name);
    LogError("There is no input \"{}\" in {}", name, Path());
  }
  // Static, because the caller gets a reference that must stay valid after the return.
  static const InputBinding nothing;
  return nothing;
}

std::shared_ptr<InputBindings> ContentType<InputBindings>::Read(Content& content, const std::string& path) {
  const std::filesystem::path file = content.File(path, {".json"});
  if (file.empty()) return nullptr;
  auto read = std::make_shared<InputBindings>();
  read->bindings = JSON::Parse<OrderedMap<std::string, InputBinding>>(Content::ReadFile(file));
  return read;
}

DESCRIBE_RECORD(InputSources, void, MEMBER(keys, "keys"), MEMBER(gamepad, "gamepad"), MEMBER(mouse, "mouse"))
DESCRIBE_RECORD(InputBinding, InputSources, MEMBER(negative, "negative"), MEMBER(axis, "axis"))

}  // namespace platform
