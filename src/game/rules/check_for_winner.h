#pragma once

#include "game/match/kavon_action.h"

namespace game {

// Declares a player the winner who has won by now. It follows whatever may have brought that about. Where several
// players have won, the last one who is looked at counts.
class CheckForWinner : public KavonAction {
 public:
  explicit CheckForWinner(KavonPlayerEntity& player) : KavonAction(player.match), player(player) {}

 private:
  Steps<ActionPtr> execute() override;

  KavonPlayerEntity& player;
};

}  // namespace game
