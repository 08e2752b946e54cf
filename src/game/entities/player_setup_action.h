#pragma once

#include "game/match/kavon_action.h"

namespace game {

// Sets up a faction before the first turn.
class PlayerSetupAction : public KavonAction {
 public:
  using KavonAction::KavonAction;

  // Returns whether the player is asked anything. If so, the device is handed to the player in pass-and-play.
  virtual bool RequiresPlayerInput() const = 0;
};

namespace PlayerSetupActionUtils {

// Records on the playmat how far the set-up has come. Unlike SetCurrentTurnLocation() of a player, this doesn't save
// the game.
ActionPtr SetTurnOnPlaymat(KavonMatch& match, int checkpoint);
// Records that the set-up of the player's faction is complete.
ActionPtr MoveToNextPlayerSetup(KavonPlayerEntity& player);

}  // namespace PlayerSetupActionUtils

}  // namespace game
