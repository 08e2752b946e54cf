#pragma once

#include <optional>

#include "ai/anti_leader/reach.h"

namespace ai {

// A blow against what a faction lives on: its wood, the roosts that its decree needs, its bases, gardens, trade posts
// or items.
struct Intervention {
  KavonPlayerEntity* target = nullptr;
  double value = 0;
  const Entity* clearing = nullptr;
  bool fights = false;  // else warriors have to move there first
};

// The best blow of a player against that target. None when it can strike none of those this turn, or nothing would come
// of it.
std::optional<Intervention> FindIntervention(const Reach& reach, KavonPlayerEntity& target);

}  // namespace ai
