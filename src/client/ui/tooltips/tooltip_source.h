#pragma once

#include <cstdint>
#include <string>

#include "client/core/scene/placement.h"
#include "client/ui/ui.h"
#include "foundation/attributes/versioned_model.h"
#include "foundation/json/class_info.h"

namespace client::ui {

// Has more to say about its object than there is room for, while a pointer rests there. What the TooltipActivator shows
// follows the text. All texts are localization keys.
class TooltipSource : public Component, public VersionedModel {
 public:
  // As a person reads it; empty where there is nothing to say.
  virtual std::string Data() const = 0;
  // How far its object reaches: without a component that tells, it is the object's rectangle.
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

// Beside a control: says why it can't be used. A text of its own for that comes first, then the first validator beside
// it that refuses and knows why.
class SelectableStringTooltipSource final : public TooltipSource {
 public:
  std::string tooltipString, disabledTooltipString;

  std::string Data() const override;

  RECORD(SelectableStringTooltipSource);
};

// Beside a toggle: what it does while it is on, and while it is off.
class ToggleActiveTooltipSource final : public TooltipSource {
 public:
  std::string tooltipString, disabledTooltipString;

  std::string Data() const override;

  RECORD(ToggleActiveTooltipSource);
};

// Beside a source: its tooltip is put above, as what lies at its sides is needed next.
class TooltipAbove final : public Component {
 public:
  RECORD(TooltipAbove);
};

// Beside a source: other delays than the activator's, in seconds. Below 0: the activator's.
class TooltipDelayOverride final : public Component {
 public:
  float CursorDelay = -1, TouchDelay = -1;

  RECORD(TooltipDelayOverride);
};

}  // namespace client::ui
