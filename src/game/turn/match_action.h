#pragma once

#include "game/match/kavon_action.h"

namespace game {

// The whole match, from its opening to the results.
class MatchAction : public KavonAction {
 public:
  MatchAction(bool isResume, KavonMatch& match) : KavonAction(match), isResume(isResume) {}

 private:
  Steps<ActionPtr> execute() override;

  bool isResume;
};

}  // namespace game
