#pragma once

#include <optional>

#include "ai/anti_leader/reach.h"

namespace ai {

// An attack on what a faction depends on: its wood and sawmills, the roosts that its decree needs, its bases, gardens,
// trade posts or items.
struct Intervention {
  KavonPlayerEntity* target = nullptr;
  double value = 0;
  const Entity* clearing = nullptr;
  bool fights = false;  // true if the player can attack at once, false if warriors have to move there first
};

// Returns the player's best attack on the pieces that matter most to `target`. Returns nullopt if none is possible this
// turn, or if none would achieve anything.
std::optional<Intervention> FindIntervention(const Reach& reach, KavonPlayerEntity& target);

}  // namespace ai
