#pragma once

#include "game/match/kavon_action.h"

namespace game {

// The base of actions that only one faction has. `Seat` is the player class of that faction.
template <class Seat>
class SeatAction : public KavonAction {
 public:
  explicit SeatAction(Seat& player) : KavonAction(player.match), player(player) {}

 protected:
  // Returns whether the player's turn is at this checkpoint. Each step of a phase has to ask again, because the turn
  // can also get to another checkpoint when a step is undone or the game ends.
  bool isAt(int checkpoint) const { return player.CurrentTurnLocation() == checkpoint; }

  Seat& player;
};

}  // namespace game
