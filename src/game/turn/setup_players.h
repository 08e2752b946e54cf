#pragma once

#include <optional>

#include "game/match/kavon_action.h"

namespace game {

// All that happens before the first turn: the players draw their hands, and then each faction sets up, in an order that
// has nothing to do with that of the seats. The turn location of the playmat says how far that has come.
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

// A player who is done, with the set-up or a turn, has the full time for the next one. Whoever has let a question of
// this turn run out of time, such as one in a battle, gets the seat back from the computer.
ActionPtr ResetTurnTimer(KavonPlayerEntity& player);

}  // namespace game
