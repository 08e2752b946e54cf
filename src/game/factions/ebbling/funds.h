#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/factions/pieces.h"

// How the trading faction pays with funds, and loses them. A fund is a warrior, and stays that of its owner. The player
// is asked which only when they are of several factions.
namespace game {

class EbblingCompanyPlayer;

// Pays so many funds. The player may cancel the question; then nothing is paid, and the action hasn't succeeded.
class MoveSelectedFunds : public Action {
 public:
  Pieces specificFunds;  // when there are any, these pay, and nobody is asked
  Pieces fundsUsed;
  EntityID paysFor = EntityID::Empty;  // the card, for whoever shows the question

 protected:
  // The results count the payments under the key.
  MoveSelectedFunds(EbblingCompanyPlayer& player, int amount, const char* key, const char* prompt);

  EbblingCompanyPlayer& player;

 private:
  Steps<ActionPtr> execute() override;
  virtual Entity& destinationOf(const Entity& fund) const = 0;

  int amount;
  const char* key;
  const char* prompt;
};

// Committed funds are back at the next birdsong.
class CommitFunds : public MoveSelectedFunds {
 public:
  CommitFunds(EbblingCompanyPlayer& player, int amount);

 private:
  Entity& destinationOf(const Entity& fund) const override;
};

// Spent funds go home to their owners.
class SpendFunds : public MoveSelectedFunds {
 public:
  SpendFunds(EbblingCompanyPlayer& player, int amount);

 private:
  Entity& destinationOf(const Entity& fund) const override;
};

// Settles a lost trade post: half the funds, rounded up, go back to their owners.
Steps<ActionPtr> EbblingTradePostDestroyed(EbblingCompanyPlayer* player, Entity* post);

// ---- Taking back

// These warriors go back from one place to another. One that isn't there is stood in for by another of its faction:
// a warrior that has been on the board since may have come back as any of those in its clearing.
Steps<ActionPtr> TakeBackWarriors(Pieces warriors, Entity* from, Entity* to);

// The funds that a seat or an undo node has noted down as paid are funds again.
Steps<ActionPtr> RefundCommitted(const Entity* notes);
Steps<ActionPtr> RefundSpent(const Entity* notes);

// ---- Whose they are

// Those of one faction, in their order.
Pieces FundsOf(Factions faction, Pieces funds);

// The supply that a warrior belongs to.
Entity& SupplyOf(const Entity& warrior);

}  // namespace game
