/*
 * Registers the components of the set-up screens in a single call, with the event interface of the
 * type-or-name button in a call of its own. A new component of these screens has to be added to
 * the list.
 */
#include "client/menus/setup/menu_map.h"
#include "client/menus/setup/setup_prompts.h"
#include "client/menus/setup/setup_widgets.h"
#include "client/menus/setup/type_or_name_button.h"
#include "platform/scene/components.h"

namespace client::menus {

void RegisterSetup() {
  components::Register<PlayerSlotTypeOrNameButtonEvents>();
  components::Register<ChoiceTile, ConfigureMenuMap, ConfigureGamePlayerSlot, GameDetailsSummary, GameDetailsButton,
                       KavonMapTooltipSource, TickwellTooltipSource, FactionWarning,
                       ConfigureGameDetailsPromptBehaviour, OnlineGameDetailsBehaviour,
                       ConfigureTickwellSettingsPromptBehavior, CoopOptionPromptBehaviour>();
}

}  // namespace client::menus
