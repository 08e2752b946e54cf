/*
 * Makes the magnifier's component classes known by name to the component registry.
 */
#include "client/match/magnifier/zarq_manager.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterMagnifier() { components::Register<ZarqManager, CardZarq, EnableZarqOnButtonPress, DisableZarq>(); }

}  // namespace client::match
