#pragma once

#include "game/factions/seat_action.h"
#include "game/factions/vessa/vessa_cult_player.h"

// The outcast is the suit of the clearings where the cult conspires. The player chooses the first one. Later it depends
// on the lost souls, which are the cards that anybody has discarded since the cult's last birdsong.
namespace game {

// Carries out the answer to VessaCultPlayer::ChooseOutcastPrompt(). `succeeded` tells whether the player chose a suit.
class SetInitialOutcast : public SeatAction<VessaCultPlayer> {
 public:
  SetInitialOutcast(VessaCultPlayer& player, bool showFakeMove) : SeatAction(player), showFakeMove(showFakeMove) {}

 private:
  Steps<ActionPtr> execute() override;

  bool showFakeMove;
};
Steps<ActionPtr> UndoSetInitialOutcast(UndoNode* node);

// Makes the suit with the most lost souls the outcast; bird cards don't count. If this suit is the outcast already, or
// several suits have the most, the outcast becomes hated instead. Then the lost souls are discarded.
//
// This is undone together with the step before it.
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
