#pragma once

#include "game/factions/seat_action.h"
#include "game/factions/vessa/vessa_cult_player.h"

// How the outcast is chosen, and then follows the lost souls: the cards that anybody has discarded since the cult's
// last birdsong.
namespace game {

// Takes the answer to the seat's ChooseOutcastPrompt(). `succeeded` tells whether that named a suit.
class SetInitialOutcast : public SeatAction<VessaCultPlayer> {
 public:
  SetInitialOutcast(VessaCultPlayer& player, bool showFakeMove) : SeatAction(player), showFakeMove(showFakeMove) {}

 private:
  Steps<ActionPtr> execute() override;

  bool showFakeMove;
};
Steps<ActionPtr> UndoSetInitialOutcast(UndoNode* node);

// The suit with more lost souls than any other becomes the outcast; birds don't count. Where that is the outcast
// already, or no suit leads, the outcast is hated. Then the lost souls are discarded.
//
// It is taken back along with the step before it.
class AdjustOutcast : public SeatAction<VessaCultPlayer> {
 public:
  using SeatAction::SeatAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> noteDownBeneath(UndoNode* step);
  Steps<ActionPtr> moveMarker(UndoNode* step);
};
Steps<ActionPtr> UndoAdjustOutcast(UndoNode* node);

}  // namespace game
