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

  struct MoveValue {
    float value;
    int warriorsToMove;
  };
  // What it is worth to move those of so many warriors that the origin can spare.
  virtual MoveValue ValueOfMove(KavonBoardNode& origin, KavonBoardNode& destination, int warriors) = 0;
};

}  // namespace game
