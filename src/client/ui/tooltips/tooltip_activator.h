#pragma once

#include <cstdint>
#include <string>

#include "client/ui/tooltips/tooltip_source.h"
#include "platform/scene/template.h"

namespace client::ui {

// Finds the TooltipSource that a certain kind of input rests on, such as the mouse or the selection.
class ITooltipPressProcessor {
 public:
  virtual ~ITooltipPressProcessor() = default;

  // Returns nullptr if there is no tooltip to show.
  virtual TooltipSource* CurrentTooltip() = 0;
  // Returns for how many seconds this has been the current tooltip, in real time.
  virtual float TooltipAge() const = 0;
  virtual bool TooltipIsTouch() const = 0;
};

// Finds the TooltipSource that the mouse, a finger or the selection rests on, whichever the person uses.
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

// Shows the tooltip of the TooltipSource that the mouse, a finger or the selection rests on, after a delay. To find
// this source, it asks the ITooltipPressProcessors on its object, and uses the first source that one of them returns.
//
// When the user goes straight from one source to another, the old tooltip disappears at once, and the new one appears
// after its full delay. This component is on the canvas for tooltips, with a DefaultTooltipPositioner.
class TooltipActivator final : public Component {
 public:
  // In seconds.
  float CursorDelay = 0.3f, TouchDelay = 0.5f;
  // Must contain a Label.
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

// Creates a box with the text. It is at most as wide as the template or, for a long text, 1.5 times as wide.
SceneObject& WriteTooltip(const Template& tooltip, SceneObject& parent, std::string text);

}  // namespace client::ui
