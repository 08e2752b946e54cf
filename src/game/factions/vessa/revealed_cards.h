#pragma once

#include "game/factions/seat_action.h"
#include "game/factions/vessa/vessa_cult_player.h"

// Most rituals don't use up their card. It is revealed, and can't be used again until it returns to the hand in the
// evening. The player's RevealedHand names these cards until the next birdsong, so that everybody can see them.
namespace game {

// Lets the player reveal a card of exactly this suit; a bird card can't replace other suits here. `succeeded` tells
// whether a card was revealed.
//
// The first card of a ritual creates the ritual's UndoNode. If it is the only card that matches, it is revealed without
// asking. Further cards are added to that UndoNode, and the player is always asked for them.
class RevealCardCost : public SeatAction<VessaCultPlayer> {
 public:
  RevealCardCost(Suits suit, VessaCultPlayer& player, const AbilityDefinition& ritual)
      : SeatAction(player), suit(suit), ritual(&ritual) {}
  RevealCardCost(Suits suit, VessaCultPlayer& player, UndoNode& step)
      : SeatAction(player), undoNode(&step), suit(suit) {}

  Entity* card = nullptr;
  UndoNode* undoNode = nullptr;  // of the ritual; its ChosenTargets are the cards revealed so far

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> chooseCard();

  Suits suit;
  const AbilityDefinition* ritual = nullptr;  // nullptr unless this is the first card of the ritual
};

// Undoes the revealing of a ritual's cards: they return to the hand, and RevealedHand no longer names them.
Steps<ActionPtr> TakeBackReveal(UndoNode* node);

// Returns the revealed cards to the hand, as the first step of the evening. This is undone together with the step
// before it.
class ReturnRevealed : public SeatAction<VessaCultPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
};
Steps<ActionPtr> UndoReturnRevealed(UndoNode* node);

}  // namespace game
