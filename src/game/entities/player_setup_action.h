#pragma once

#include "game/match/kavon_action.h"

namespace game {

// Sets up a faction before the first turn.
class PlayerSetupAction : public KavonAction {
 public:
  using KavonAction::KavonAction;

  // Whether the player is asked for anything. In pass-and-play the device is handed over then.
  virtual bool RequiresPlayerInput() const = 0;
};

namespace PlayerSetupActionUtils {

// Notes down on the playmat how far the set-up has come. Unlike the turn location of a player, it doesn't save.
ActionPtr SetTurnOnPlaymat(KavonMatch& match, int checkpoint);
// Closes the set-up of a player's faction.
ActionPtr MoveToNextPlayerSetup(KavonPlayerEntity& player);

}  // namespace PlayerSetupActionUtils

}  // namespace game
