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

// All keys and buttons, on any device, for one action such as "Cancel", or for one axis such as "Horizontal".
struct InputBinding : InputSources {
  // Only for an axis: the keys and buttons that move it towards -1, and the stick or trigger that moves it.
  InputSources negative;
  std::optional<GamepadAxis> axis;

  RECORD(InputBinding);
};

// All buttons and axes by their names, from content/ui/input.json.
//
//   {"Cancel": {"keys": ["Escape"], "gamepad": ["East"]},
//    "Horizontal": {"keys": ["Right"], "negative": {"keys": ["Left"]}, "axis": "LeftX"}}
//
// A name that doesn't exist is logged once, and is never pressed or moved.
class InputBindings final : public Resource {
 public:
  static std::shared_ptr<const InputBindings> Main() { return Content::Main().Load<InputBindings>("ui/input"); }

  // For an axis, these three return whether the keys or buttons of either direction are held, pressed or released.
  bool Held(const InputState& input, std::string_view name) const;
  bool Pressed(const InputState& input, std::string_view name) const;
  bool Released(const InputState& input, std::string_view name) const;
  // Returns a value from -1 to 1, without smoothing. A stick at rest counts as 0, though it is never exactly in the
  // middle. A key that went down and up between two frames counts for one frame.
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
