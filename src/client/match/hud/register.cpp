/*
 * Registers the HUD's component classes with the component registry, by type alone: RegisterHud()
 * creates no instance and takes no arguments.
 */
#include "client/match/hud/ability_buttons.h"
#include "client/match/hud/dominance_available.h"
#include "client/match/hud/phase_button.h"
#include "client/match/hud/player_pages.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/hud/reveal_button.h"
#include "client/match/hud/settings_button.h"
#include "client/match/hud/undo_button.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterHud() {
  components::Register<PhaseButton, UndoButton, AbilityButton, AbilityButtonsHinter, AbilityButtonsContainer,
                       SelectionPromptRenderer>();
  // These classes, like those above, are passed as template arguments, so their headers have to be
  // included here.
  components::Register<PlayerInformationButton, PlayerInformationPromptBehaviour, RevealCardPileButton, SettingsButton,
                       DominanceAvailable, CallToTable>();
}

}  // namespace client::match
