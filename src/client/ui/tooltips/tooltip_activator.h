#pragma once

#include <cstdint>
#include <string>

#include "client/ui/tooltips/tooltip_source.h"
#include "platform/scene/template.h"

namespace client::ui {

// Knows which source a kind of input rests on.
class ITooltipPressProcessor {
 public:
  virtual ~ITooltipPressProcessor() = default;

  // None where there is nothing to tell.
  virtual TooltipSource* CurrentTooltip() = 0;
  // For how many seconds it has been that one, as the player feels it.
  virtual float TooltipAge() const = 0;
  virtual bool TooltipIsTouch() const = 0;
};

// What a person rests on, with whatever input.
class InputManagerTooltipProcessor final : public Component, public ITooltipPressProcessor {
 public:
  TooltipSource* CurrentTooltip() override { return currentTooltip.Get(); }
  float TooltipAge() const override;
  bool TooltipIsTouch() const override;

  RECORD(InputManagerTooltipProcessor);

 private:
  void onUpdate() override;

  Ref<TooltipSource> currentTooltip;
  double tooltipStart = 0;
};

// Shows the tooltip of the first processor beside it that has one, after a delay. From one source straight to another,
// the old one goes first, and the new one takes its whole delay. It stands on the canvas that shows them, beside a
// DefaultTooltipPositioner.
class TooltipActivator final : public Component {
 public:
  // In seconds.
  float CursorDelay = 0.3f, TouchDelay = 0.5f;
  // It has a Label in it.
  TemplatePtr tooltipTemplate;

  TooltipSource* ActiveTooltip() const { return activeTooltip.Get(); }
  SceneObject* Shown() const { return shown.Get(); }

  RECORD(TooltipActivator);

 private:
  void onLateUpdate() override;
  TooltipSource* choose() const;
  float delayOf(const TooltipSource& source, bool isTouch) const;

  Ref<TooltipSource> activeTooltip;
  std::uint64_t drawnVersion = 0;
  Ref<SceneObject> shown;
};

// A box with the text, as wide as the template at most.
SceneObject& WriteTooltip(const Template& tooltip, SceneObject& parent, std::string text);

}  // namespace client::ui
