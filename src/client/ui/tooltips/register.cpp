/*
 * Registers the tooltip sources, the delay override and the components that find, time and place
 * tooltips, so that scenes can contain them.
 */
#include "client/ui/tooltips/tooltip_activator.h"
#include "client/ui/tooltips/tooltip_positioner.h"
#include "platform/scene/components.h"

namespace client::ui {

void RegisterTooltipHelpers() {
  components::Register<StringTooltipSource, SelectableStringTooltipSource, ToggleActiveTooltipSource>();
  components::Register<TooltipDelayOverride, TooltipAbove, InputManagerTooltipProcessor, TooltipActivator,
                       DefaultTooltipPositioner>();
}

}  // namespace client::ui
