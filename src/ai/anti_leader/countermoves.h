#pragma once

#include <vector>

#include "ai/ai.h"

namespace game {
class KavonBoardNode;
class KavonPlayerEntity;
}  // namespace game

namespace ai {

// A move or a battle against a rival that rules what its dominance card asks for.
struct Countermove {
  KavonBoardNode* from;
  KavonBoardNode* to;  // the same for a battle
  double lead;         // by how many pieces the rival still rules, if the player goes on as well as it can
};

// Those that bring the player nearer to ending that rule within this turn, the best first. Every row of a few steps is
// tried out on a rough picture of the board: the warriors of a clearing move together, and a battle deals the hits that
// are expected.
std::vector<Countermove> FindCountermoves(KavonPlayerEntity& player, KavonPlayerEntity& rival);

}  // namespace ai
