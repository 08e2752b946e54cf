#pragma once

#include <cstdint>
#include <string>

#include "client/core/scene/placement.h"
#include "client/ui/ui.h"
#include "foundation/attributes/versioned_model.h"
#include "foundation/json/class_info.h"

namespace client::ui {

// Provides the text for the tooltip of its object. The TooltipActivator shows the tooltip while the mouse, a finger or
// the selection rests on the object, and updates it when the text changes. Texts in scene files are localization keys.
class TooltipSource : public Component, public VersionedModel {
 public:
  // Returns the text in the person's language, or an empty one for no tooltip.
  virtual std::string Data() const = 0;
  // Returns the bounds of the object: those of its ComponentBounds, or else its rectangle.
  const ComponentBounds& Bounds() const;
  std::uint64_t Version() const final;

 private:
  mutable std::string lastData;
};

class StringTooltipSource final : public TooltipSource {
 public:
  std::string tooltipString;

  std::string Data() const override;

  RECORD(StringTooltipSource);
};

// The tooltip of the control on the same object. While the control can't be used, `disabledTooltipString` is shown
// instead. If that is empty, the object's first invalid ISelectableValidatorWithTooltip gives the reason.
class SelectableStringTooltipSource final : public TooltipSource {
 public:
  std::string tooltipString, disabledTooltipString;

  std::string Data() const override;

  RECORD(SelectableStringTooltipSource);
};

// The tooltip of the toggle on the same object: the first text while it is on, the second while it is off.
class ToggleActiveTooltipSource final : public TooltipSource {
 public:
  std::string tooltipString, disabledTooltipString;

  std::string Data() const override;

  RECORD(ToggleActiveTooltipSource);
};

// Makes the tooltip of its object appear above the object instead of beside it. Use this if the person needs to see
// what is to the left and right of the object.
class TooltipAbove final : public Component {
 public:
  RECORD(TooltipAbove);
};

// Replaces the TooltipActivator's delays for the tooltip of its object, in seconds. A negative value keeps the
// activator's.
class TooltipDelayOverride final : public Component {
 public:
  float CursorDelay = -1, TouchDelay = -1;

  RECORD(TooltipDelayOverride);
};

}  // namespace client::ui
