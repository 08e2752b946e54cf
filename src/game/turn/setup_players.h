#pragma once

#include <optional>

#include "game/match/kavon_action.h"

namespace game {

// Runs everything that happens before the first turn: the players draw their hands, and then each faction sets up, in
// an order that is independent of the order of turns. The turn location of the playmat says how far this has come.
class SetupPlayers : public KavonAction {
 public:
  using KavonAction::KavonAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> dealHands();
  Steps<ActionPtr> setUpFaction(KavonPlayerEntity* player);
  std::optional<int> checkpoint() const;
  void saveForAll(const AccountID& nextPlayer);
};

// Called when `player` has finished the set-up or a turn. Gives the player the full time for the next turn.
//
// If a player doesn't answer in time, the computer may play for that player until the turn ends. So this function also
// gives control back to all players, including those who were asked during another player's turn, such as the defender
// in a battle.
ActionPtr ResetTurnTimer(KavonPlayerEntity& player);

}  // namespace game
