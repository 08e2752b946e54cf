#pragma once

#include <optional>

#include "game/game.h"

namespace game {

class KavonBoardNode;

// Helps MarchAbility to decide where a computer player of the industrial faction marches from. The player's profile
// derives from this class in addition to IAIProfile. With any other profile, a march starts in any clearing.
class IOstrelMarchJudgement {
 public:
  virtual ~IOstrelMarchJudgement() = default;

  struct PlannedMarch {
    const KavonBoardNode* origin;  // of the first move of the plan
    const KavonBoardNode* destination;
    bool ordersMet;  // the moves of the plan have been made
    int rank;        // how much the player wants to make the planned march
  };
  // Returns what the player has planned for this turn, or nullopt if there is no plan.
  virtual std::optional<PlannedMarch> CurrentMarchPlan() = 0;

  // Returns the value of the best move with the warriors that the origin can spare, and at least 0.
  virtual float ValueOfBestMove(KavonBoardNode& origin) = 0;
};

}  // namespace game
