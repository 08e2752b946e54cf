#pragma once

#include "game/match/kavon_action.h"

namespace game {

// Declares the player the winner, if the player has won by now. Run this after anything that may bring about a win. If
// several players have won, the last one to be checked counts.
class CheckForWinner : public KavonAction {
 public:
  explicit CheckForWinner(KavonPlayerEntity& player) : KavonAction(player.match), player(player) {}

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
};

}  // namespace game
