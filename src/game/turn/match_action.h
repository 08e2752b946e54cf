#pragma once

#include "game/match/kavon_action.h"

namespace game {

// The whole match, from its opening to the results: set-up, and then turn after turn until somebody has won. A match
// that is resumed gets a new one, which goes on where the turn locations say; see checkpoints.h.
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
