#pragma once

#include "game/match/kavon_action.h"

namespace game {

// A rule that only the faction of that seat follows.
template <class Seat>
class SeatAction : public KavonAction {
 public:
  explicit SeatAction(Seat& player) : KavonAction(player.match), player(player) {}

 protected:
  // Each step of a phase asks anew: a step that is taken back moves the turn location, and so does the end of the game.
  bool isAt(int checkpoint) const { return player.CurrentTurnLocation() == checkpoint; }

  Seat& player;
};

}  // namespace game
