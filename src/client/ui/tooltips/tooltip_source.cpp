/*
 * Supplies tooltip texts and detects when they change. Each Data() builds its text anew from the
 * current state of the object, and Version() compares that text with the last one it saw. A change
 * is therefore noticed when someone asks for the version, not when the control or toggle changes.
 */
#include "client/ui/tooltips/tooltip_source.h"

#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/ui/layout/rect_followers.h"
#include "client/ui/validation/validators.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/toggle.h"

namespace client::ui {

const ComponentBounds& TooltipSource::Bounds() const {
  const auto* bounds = Object().Find<ComponentBounds>();
  // The fallback is added to the object itself, so this const method can change the scene.
  return bounds ? *bounds : Object().Add<RectTransformBounds>();
}

std::uint64_t TooltipSource::Version() const {
  // The text must be compared before the base class returns its version, so that the same call
  // already reports the change. `lastData` starts empty, so a first text that isn't empty counts
  // as a change.
  if (std::string data = Data(); data != lastData) {
    lastData = std::move(data);
    markDirty();
  }
  return VersionedModel::Version();
}

std::string StringTooltipSource::Data() const { return L::LT(tooltipString); }

std::string SelectableStringTooltipSource::Data() const {
  if (OrThrow(Object().Find<Selectable>()).Interactable()) return L::LT(tooltipString);
  // A fixed text takes precedence over the validators' reasons. Those are returned without a
  // lookup here, so DisabledTooltip() has to supply text that is already localized.
  if (!disabledTooltipString.empty()) return L::LT(disabledTooltipString);
  for (const auto* validator : Object().FindAll<ISelectableValidatorWithTooltip>())
    if (!validator->Valid) return validator->DisabledTooltip();
  return {};
}

std::string ToggleActiveTooltipSource::Data() const {
  return L::LT(OrThrow(Object().Find<Toggle>()).IsOn() ? tooltipString : disabledTooltipString);
}

DESCRIBE_RECORD(StringTooltipSource, void, MEMBER(tooltipString, "tooltipString"))
DESCRIBE_RECORD(SelectableStringTooltipSource, void, MEMBER(tooltipString, "tooltipString"),
                MEMBER(disabledTooltipString, "disabledTooltipString"))
DESCRIBE_RECORD(ToggleActiveTooltipSource, void, MEMBER(tooltipString, "tooltipString"),
                MEMBER(disabledTooltipString, "disabledTooltipString"))
DESCRIBE_RECORD(TooltipAbove, void)
DESCRIBE_RECORD(TooltipDelayOverride, void, MEMBER(CursorDelay, "cursorDelay"), MEMBER(TouchDelay, "touchDelay"))

}  // namespace client::ui
