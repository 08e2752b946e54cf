#pragma once

#include "game/match/kavon_action.h"

namespace game {

// Plays the whole match, from its opening to the results: set-up, and then turn after turn until somebody has won. A
// resumed match gets a new MatchAction. It continues at the saved turn locations, which are numbers that say how far
// the set-up and each turn have come: see checkpoints.h.
class MatchAction : public KavonAction {
 public:
  MatchAction(bool isResume, KavonMatch& match) : KavonAction(match), isResume(isResume) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> setUp();
  Steps<ActionPtr> playTurns();
  Steps<ActionPtr> handOver();

  bool isResume;
};

}  // namespace game
