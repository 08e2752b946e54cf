#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"
#include "platform/content/content.h"
#include "platform/input/input_state.h"

namespace platform {

// Keys and buttons that all mean the same.
struct InputSources {
  std::vector<Key> keys;
  std::vector<GamepadButton> gamepad;
  bool mouse = false;  // its left button

  RECORD(InputSources);
};

// A button or an axis that goes by its meaning, whichever device it comes from.
struct InputBinding : InputSources {
  // For an axis: what pulls it towards -1, and the stick that moves it.
  InputSources negative;
  std::optional<GamepadAxis> axis;

  RECORD(InputBinding);
};

// All of them by their names: content/ui/input.json.
//
//   {"Cancel": {"keys": ["Escape"], "gamepad": ["East"]},
//    "Horizontal": {"keys": ["Right"], "negative": {"keys": ["Left"]}, "axis": "LeftX"}}
//
// A name that isn't there is told once in the log, and never does anything.
class InputBindings final : public Resource {
 public:
  static std::shared_ptr<const InputBindings> Main() { return Content::Main().Load<InputBindings>("ui/input"); }

  // Both sides of an axis count as its button.
  bool Held(const InputState& input, std::string_view name) const;
  bool Pressed(const InputState& input, std::string_view name) const;
  bool Released(const InputState& input, std::string_view name) const;
  // From -1 to 1, at once and without smoothing. A stick at rest reads 0, though it never stands quite straight; a key
  // that went down and up between two frames counts for one.
  float Axis(const InputState& input, std::string_view name) const;

  OrderedMap<std::string, InputBinding> bindings;

 private:
  const InputBinding& find(std::string_view name) const;

  mutable std::vector<std::string> unknown;
};

template <>
struct ContentType<InputBindings> {
  static constexpr std::string_view name = "list of input bindings";
  static std::shared_ptr<InputBindings> Read(Content& content, const std::string& path);
  static std::shared_ptr<InputBindings> Fallback() { return std::make_shared<InputBindings>(); }
};

}  // namespace platform
