#pragma once

#include <memory>

#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"

namespace game {

// The record of the battle in progress, and the players and the clearing that it names. There must be a battle.
//
//   const auto [battle, attacker, defender, clearing] = BattleSides::Of(match);
//
// `battle` is the playmat's own record, not a copy, and stays the same object until the battle is over.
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
