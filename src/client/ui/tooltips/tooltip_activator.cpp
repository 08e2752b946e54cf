/*
 * Decides when a tooltip appears, and draws it. InputManagerTooltipProcessor notes which source
 * has the person's attention and since when. In its late update, TooltipActivator chooses a source
 * from this, and replaces the box if the source or its version has changed. WriteTooltip() fits
 * the box to its text before the positioner places it.
 */
#include "client/ui/tooltips/tooltip_activator.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/ui/input/input_manager.h"
#include "client/ui/navigation/composite_input_module.h"
#include "client/ui/tooltips/tooltip_positioner.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "platform/ui/layout.h"
#include "platform/ui/text_styles.h"
#include "runtime/clock.h"

namespace client::ui {
float InputManagerTooltipProcessor::TooltipAge() const {
  return static_cast<float>(Clock::Main().UnscaledTime() - tooltipStart);
}

bool InputManagerTooltipProcessor::TooltipIsTouch() const {
  return InputManager::Find().CurrentAttention().By == Attention::Means::Finger;
}

void InputManagerTooltipProcessor::onUpdate() {
  auto* const source = InputManager::Find().CurrentAttention().RestsOn<TooltipSource>();
  if (source == currentTooltip.Get()) return;
  // The clock restarts with each change, also when attention leaves all sources. Coming back to
  // the same source therefore means waiting again.
  currentTooltip = source;
  tooltipStart = Clock::Main().UnscaledTime();
}

void TooltipActivator::onLateUpdate() {
  TooltipSource* const chosen = choose();
  const std::uint64_t version = chosen ? chosen->Version() : 0;
  // Both comparisons are needed, since two sources may have the same version number. The exchange
  // stands first so that drawnVersion is updated in any case.
  if (std::exchange(drawnVersion, version) == version && chosen == activeTooltip.Get()) return;
  activeTooltip = chosen;
  if (shown) shown->Destroy();
  shown = nullptr;
  std::string text = chosen ? chosen->Data() : "";
  // The source stays active without a box. If it gets a text later, its new version makes the box
  // appear without another delay.
  if (text.empty()) return;
  shown = &WriteTooltip(*tooltipTemplate, Object(), std::move(text));
  KeepFingersFromClicking();
  OrThrow(Object().Find<DefaultTooltipPositioner>()).Place(*shown, *chosen);
}

TooltipSource* TooltipActivator::choose() const {
  for (auto* processor : Object().FindAll<ITooltipPressProcessor>()) {
    TooltipSource* const candidate = processor->CurrentTooltip();
    if (!candidate) continue;
    // A new source is only due while none is active. On the way from A to B, B is first refused,
    // which removes A's box; in a later frame, B is shown once it is old enough. The active source
    // is returned without a look at its age, so a changed text is redrawn at once.
    const bool isDue = !activeTooltip && processor->TooltipAge() >= delayOf(*candidate, processor->TooltipIsTouch());
    return isDue || candidate == activeTooltip.Get() ? candidate : nullptr;
  }
  return nullptr;
}

// A negative delay in the override means that the activator's own applies, while 0 shows the
// tooltip without waiting. With CursorDelay 0 and TouchDelay -1, a mouse waits 0 seconds and a
// finger the default 0.5.
float TooltipActivator::delayOf(const TooltipSource& source, bool isTouch) const {
  const auto* other = source.Object().Find<TooltipDelayOverride>();
  const float own = !other ? -1 : isTouch ? other->TouchDelay : other->CursorDelay;
  return own >= 0 ? own : isTouch ? TouchDelay : CursorDelay;
}

SceneObject& WriteTooltip(const Template& tooltip, SceneObject& parent, std::string text) {
  SceneObject& box = tooltip.Instantiate(&parent);
  Label& label = OrThrow(box.FindBelow<Label>());
  label.SetText(std::move(text));
  // The sizes read below are only right after the layout has been rebuilt, so each change is
  // followed by another rebuild.
  RebuildLayout(box);
  // A long text in large letters would be too high for the screen.
  if (RectOf(box).Size().y > RectOf(parent).Size().y / 2) {
    RectOf(box).SetSize(RectOf(box).Size() * vec2(1.5f, 1));
    RebuildLayout(box);
  }
  // Cuts off the width that the text doesn't need, except for one unit. With a label 300 wide and
  // a scaled text width of 200, the box becomes 99 narrower. For a text wider than its label, the
  // value is negative, and the box keeps its width.
  const float spare = RectOf(label).Size().x - label.PreferredSize().x * LetterScale() - 1;
  RectOf(box).SetSize(RectOf(box).Size() - vec2(std::max(spare, 0.f), 0));
  RebuildLayout(box);
  return box;
}

DESCRIBE_RECORD(InputManagerTooltipProcessor, void)
DESCRIBE_RECORD(TooltipActivator, void, MEMBER(CursorDelay, "cursorDelay"), MEMBER(TouchDelay, "touchDelay"),
                MEMBER(tooltipTemplate, "tooltipTemplate"))

}  // namespace client::ui
