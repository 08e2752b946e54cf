#pragma once

#include "engine/actions/cost_action.h"
#include "game/game.h"

// How the trading faction pays with funds, and loses them. It is asked which only when they are of several factions.
namespace game {

class EbblingCompanyPlayer;

// Commits so many funds, notes them down as pending, and saves the game. The player may cancel the question; then
// nothing is paid, and the action hasn't succeeded.
class CommitFunds : public CostAction {
 public:
  CommitFunds(EbblingCompanyPlayer& player, int amount);

  // Whether there is any fund.
  bool CanBePaid(const Context& context) const override;

 private:
  Steps<ActionPtr> execute() override;

  EbblingCompanyPlayer& player;
  int amount;
};

// Settles a lost trade post: half the funds, rounded up, go back to their owners.
Steps<ActionPtr> EbblingTradePostDestroyed(EbblingCompanyPlayer* player, Entity* post);

}  // namespace game
