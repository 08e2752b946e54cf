#pragma once

#include <memory>

#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"

namespace game {

// The battle in progress: its record, and what that names. There must be one.
//
//   const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
//
// The record is the playmat's own, and stays the same one until the battle is over.
struct BattleSides {
  std::shared_ptr<CombatInfo> battle;
  KavonPlayerEntity& attacker;
  KavonPlayerEntity& defender;
  Entity& clearing;

  static BattleSides Of(KavonMatch& match) {
    const auto battle = match.GetCombatDetails();
    return {battle, *battle->GetAttacker(match), *battle->GetDefender(match), battle->GetBattleNode(match)};
  }
};

}  // namespace game
