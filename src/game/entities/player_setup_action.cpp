/*
 * Builds the actions that record set-up progress in the playmat attribute that its constructor
 * first fills from the match settings.
 */
#include "game/entities/player_setup_action.h"

#include "engine/actions/change_attribute.h"
#include "game/attributes.h"
#include "game/entities/kavon_playmat.h"

namespace game::PlayerSetupActionUtils {

ActionPtr SetTurnOnPlaymat(KavonMatch& match, int checkpoint) {
  return ChangeAttribute(*match.playmat, KavonAttributes::PlayerTurnLocation, checkpoint);
}

// The new checkpoint follows from the faction alone, not from the value stored before.
ActionPtr MoveToNextPlayerSetup(KavonPlayerEntity& player) {
  return SetTurnOnPlaymat(player.match, KavonMatch::NextSetupPlayerTurnNumForFaction(player.faction));
}

}  // namespace game::PlayerSetupActionUtils
