#pragma once

#include <array>
#include <optional>

#include "platform/content/content.h"
#include "platform/content/picture.h"
#include "platform/ui/selectable.h"

namespace platform {

// How a part of a control looks in each of its states. A file of content/:
//
//   {"Normal":   {"picture": "ui/button", "color": "fox"},
//    "Pressed":  {"color": "rust", "offset": [0, -2]},
//    "Disabled": {"color": "bark 0.5"}}
//
// What a state leaves out is as in Normal.
class ControlStyle final : public Resource {
 public:
  struct Look {
    PicturePtr picture;
    std::optional<Color> color;
    std::optional<vec2> offset;  // how far the part is moved from its usual position
    RECORD(Look);
  };
  std::array<Look, 5> looks;

  const Look& Of(ControlState state) const { return looks[static_cast<std::size_t>(state)]; }
};

template <>
struct ContentType<ControlStyle> {
  static constexpr std::string_view name = "control style";
  static std::shared_ptr<ControlStyle> Read(Content& content, const std::string& path);
  static std::shared_ptr<ControlStyle> Fallback() { return std::make_shared<ControlStyle>(); }
};

// Gives the graphic on its object the look that `style` has for the state of a control. The control is on the same
// object, or is the nearest one above it.
class StateLook final : public Component {
 public:
  std::shared_ptr<const ControlStyle> style;

  RECORD(StateLook);

 private:
  void onEnable() override;
  void onParentChanged() override { onEnable(); }
  void onLateUpdate() override;
  void show(const ControlStyle::Look& look);

  Ref<Selectable> control;
  std::optional<ControlState> shown;
  std::shared_ptr<const ControlStyle> shownStyle;
  vec2 rest{0};   // the object's position without the offset of its look
  vec2 moved{0};  // the position that this component gave it
};

// Shows the graphic on its object only while a control is selected, even if the control is also disabled or pressed.
class FocusFrame final : public Component {
 public:
  // If this isn't set, it becomes the control on the same object, or the nearest one above it.
  Ref<Selectable> control;

  RECORD(FocusFrame);

 private:
  void onEnable() override;
  void onLateUpdate() override;
};

}  // namespace platform
