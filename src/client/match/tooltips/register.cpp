/*
 * Makes the two tooltip components known to the component system in one call.
 */
#include "client/match/tooltips/sources.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterTooltips() { components::Register<KavonTooltip, RuinsTooltipSource>(); }

}  // namespace client::match
