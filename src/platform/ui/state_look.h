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
    std::optional<vec2> offset;  // of the part, from where it stands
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

// Has the graphic on its object follow the state of the control that it is part of: the nearest one above, or on the
// same object.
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
  vec2 rest{0};   // where it stands without an offset
  vec2 moved{0};  // where this component put it
};

// Shows the graphic on its object while a control is selected, whatever state that is in.
class FocusFrame final : public Component {
 public:
  // Unless set, the one that it is part of.
  Ref<Selectable> control;

  RECORD(FocusFrame);

 private:
  void onEnable() override;
  void onLateUpdate() override;
};

}  // namespace platform
