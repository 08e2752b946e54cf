#pragma once

#include <vector>

#include "ai/ai.h"

namespace game {
class KavonBoardNode;
class KavonPlayerEntity;
}  // namespace game

namespace ai {

// A move or a battle against a rival that rules all clearings that its dominance card requires.
struct Countermove {
  KavonBoardNode* from;
  KavonBoardNode* to;  // the same as `from` for a battle
  double lead;         // the rival's lead in pieces after this step and the best steps that can follow it this turn
};

// Returns the moves and battles that help to end the rival's rule of clearings that its dominance card requires, the
// best one first. Many sequences of a few steps are tried out on a simplified board: the warriors of a clearing move
// together, and a battle deals the expected number of hits.
std::vector<Countermove> FindCountermoves(KavonPlayerEntity& player, KavonPlayerEntity& rival);

}  // namespace ai
