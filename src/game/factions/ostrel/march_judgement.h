#pragma once

#include <optional>

#include "game/game.h"

namespace game {

class KavonBoardNode;

// What the march asks of a computer player of the industrial faction. Its profile derives from this beside IAIProfile;
// with any other profile, a march starts anywhere.
class IOstrelMarchJudgement {
 public:
  virtual ~IOstrelMarchJudgement() = default;

  struct PlannedMarch {
    const KavonBoardNode* origin;  // of the first move of the plan
    const KavonBoardNode* destination;
    bool ordersMet;  // the moves of the plan have been made
    int rank;        // of a march that follows the plan
  };
  // What the player has planned in this turn, if anything.
  virtual std::optional<PlannedMarch> CurrentMarchPlan() = 0;

  // The most that it is worth to move the warriors that the origin can spare, and at least 0.
  virtual float ValueOfBestMove(KavonBoardNode& origin) = 0;
};

}  // namespace game
