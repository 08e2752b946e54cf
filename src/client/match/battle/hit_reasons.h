#pragma once

#include <string>
#include <vector>

#include "client/match/match.h"

// How the hits of a battle add up, read from its record: each side's die, and what changes that number.

namespace game {
struct CombatInfo;
}

namespace client::match {

struct BattleDice {
  int attacker = 0;
  int defender = 0;

  friend bool operator==(const BattleDice&, const BattleDice&) = default;
};

// The die that each side has taken, before any limit.
BattleDice DiceOf(const CombatInfo& battle);

struct HitReason {
  // Whose hits it changes. A ward changes those of the enemy.
  bool ofAttacker = false;
  std::string flavor;
  int amount = 0;

  friend bool operator==(const HitReason&, const HitReason&) = default;
};

// The flavour of what a side can't deal of its die.
inline constexpr const char* CappedRoll = "CappedDamageRoll";

// All that lies between the dice and the hits, in the order in which it is told. What is played later in a battle only
// adds to the end.
std::vector<HitReason> HitReasons(const CombatInfo& battle);

}  // namespace client::match
