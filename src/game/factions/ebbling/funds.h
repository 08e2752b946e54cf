#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/factions/pieces.h"

// How the trading faction pays with its funds, and loses them. A fund is a warrior, and still belongs to the faction
// that it came from. The player is only asked which funds to use if they belong to several factions.
namespace game {

class EbblingCompanyPlayer;

// Pays `amount` funds. If the player is asked which funds to use and cancels, nothing is paid, and `succeeded` is
// false.
class MoveSelectedFunds : public Action {
 public:
  Pieces specificFunds;  // if not empty, these are paid without a question
  Pieces fundsUsed;
  EntityID paysFor = EntityID::Empty;  // the card that is paid for, shown with the question

 protected:
  // `key` is the name under which the results of the match show how many funds were paid.
  MoveSelectedFunds(EbblingCompanyPlayer& player, int amount, const char* key, const char* prompt);

  EbblingCompanyPlayer& player;

 private:
  Steps<ActionPtr> execute() override;
  virtual Entity& destinationOf(const Entity& fund) const = 0;

  int amount;
  const char* key;
  const char* prompt;
};

// Commits funds, which the player gets back at the next birdsong.
class CommitFunds : public MoveSelectedFunds {
 public:
  CommitFunds(EbblingCompanyPlayer& player, int amount);

 private:
  Entity& destinationOf(const Entity& fund) const override;
};

// Spends funds. They are warriors, and go back to the supplies of their factions.
class SpendFunds : public MoveSelectedFunds {
 public:
  SpendFunds(EbblingCompanyPlayer& player, int amount);

 private:
  Entity& destinationOf(const Entity& fund) const override;
};

// Makes the player pay for a lost trade post: half the funds, rounded up, go back to their factions.
Steps<ActionPtr> EbblingTradePostDestroyed(EbblingCompanyPlayer* player, Entity* post);

// ---- Undoing payments

// Moves the warriors from `from` back to `to`. If a warrior isn't in `from` anymore, another warrior of its faction is
// moved instead. For example, a warrior may have been placed on the board after the payment, and undoing that step may
// have returned a different one.
Steps<ActionPtr> TakeBackWarriors(Pieces warriors, Entity* from, Entity* to);

// Make funds available again that were committed or spent. `notes` is the player or the undo node that records which
// funds these are.
Steps<ActionPtr> RefundCommitted(const Entity* notes);
Steps<ActionPtr> RefundSpent(const Entity* notes);

// ---- Owners of funds

// Returns those of the funds that belong to `faction`, in the same order.
Pieces FundsOf(Factions faction, Pieces funds);

// Returns the supply of the warrior's owner.
Entity& SupplyOf(const Entity& warrior);

}  // namespace game
