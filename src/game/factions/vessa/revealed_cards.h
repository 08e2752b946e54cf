#pragma once

#include "game/factions/seat_action.h"
#include "game/factions/vessa/vessa_cult_player.h"

// Most rituals cost no card for good: it is revealed, and can't be used again until it returns in the evening. The
// seat's RevealedHand goes on naming such cards until its next birdsong, for everybody to see.
namespace game {

// The player reveals a card of exactly that suit: a bird stands for no other here. `succeeded` tells whether one was.
//
// The first card of a ritual begins the step that takes the ritual back. It is taken unasked when no other would do.
// Further cards join that step, and are always asked for.
class RevealCardCost : public SeatAction<VessaCultPlayer> {
 public:
  RevealCardCost(Suits suit, VessaCultPlayer& player, const AbilityDefinition& ritual)
      : SeatAction(player), suit(suit), ritual(&ritual) {}
  RevealCardCost(Suits suit, VessaCultPlayer& player, UndoNode& step)
      : SeatAction(player), undoNode(&step), suit(suit) {}

  Entity* card = nullptr;
  UndoNode* undoNode = nullptr;  // its ChosenTargets are all cards of the ritual

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> chooseCard();

  Suits suit;
  const AbilityDefinition* ritual = nullptr;  // none for a further card
};

// The cards of a ritual that is taken back go to the hand, as if nobody had seen them.
Steps<ActionPtr> TakeBackReveal(UndoNode* node);

// The first step of the evening. It is taken back along with the step before it.
class ReturnRevealed : public SeatAction<VessaCultPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};
Steps<ActionPtr> UndoReturnRevealed(UndoNode* node);

}  // namespace game
