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

// Two dice are rolled in a battle, and each side gets one of them. Returns the number on the die of each side, even if
// the side can't deal that many hits.
BattleDice DiceOf(const CombatInfo& battle);

struct HitReason {
  // Whether the reason changes the hits that the attacker deals. If false, it changes those that the defender deals. A
  // defender's card that wards off hits changes the attacker's.
  bool ofAttacker = false;
  std::string flavor;
  int amount = 0;

  friend bool operator==(const HitReason&, const HitReason&) = default;
};

// A HitReason with this `flavor` means that a side can't deal all hits of its die.
inline constexpr const char* CappedRoll = "CappedDamageRoll";

// Returns all reasons why the hits differ from the dice, in the order in which they are shown. Cards that are played
// later in the battle only add reasons at the end.
std::vector<HitReason> HitReasons(const CombatInfo& battle);

}  // namespace client::match
