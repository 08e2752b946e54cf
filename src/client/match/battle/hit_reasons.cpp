#include "client/match/battle/hit_reasons.h"

#include <algorithm>
#include <iterator>
#include <string_view>

#include "game/records/playmat_records.h"

namespace client::match {
namespace {

constexpr const char* battleTrack = "BattleTrack";

// The reasons that come with the roll. Those of cards follow in the order of play, the attacker's first.
constexpr std::string_view readOutOrder[] = {CappedRoll,   "WardenProtector", "Defenseless", "Vanguard",
                                             "AutoAmbush", "ElectricSkerra",  battleTrack};

int cappedRoll(const std::vector<DamageModification>& mods) {
  const auto roll = std::ranges::find(mods, CappedRoll, &DamageModification::flavor);
  return roll == mods.end() ? 0 : roll->amount;
}

}  // namespace

BattleDice DiceOf(const CombatInfo& battle) {
  const auto [low, high] = std::minmax(battle.roll1, battle.roll2);
  const BattleDice taken = battle.hasDieAdvantage == battle.defender ? BattleDice{low, high} : BattleDice{high, low};
  // Dice that a lesson has fixed stay with their sides, whoever would take the higher one.
  const bool explainsRolls =
      std::min(taken.attacker, battle.maxAttackerHits) == cappedRoll(battle.attackerDamageMods) &&
      std::min(taken.defender, battle.maxDefenderHits) == cappedRoll(battle.defenderDamageMods);
  return explainsRolls ? taken : BattleDice{battle.roll1, battle.roll2};
}

std::vector<HitReason> HitReasons(const CombatInfo& battle) {
  const BattleDice dice = DiceOf(battle);
  std::vector<HitReason> reasons;
  for (const bool isAttacker : {true, false}) {
    for (const DamageModification& mod : isAttacker ? battle.attackerDamageMods : battle.defenderDamageMods) {
      if (mod.flavor != CappedRoll) {
        reasons.push_back({isAttacker != mod.affectsOpponent, mod.flavor, mod.amount});
      } else if (const int die = isAttacker ? dice.attacker : dice.defender; mod.amount != die) {
        reasons.push_back({isAttacker, mod.flavor, mod.amount - die});
      }
    }
  }

  // The full battle track of the automated wanderer is the one reason that the record doesn't name.
  int unnamed = battle.AttackersHits() - dice.attacker;
  for (const HitReason& reason : reasons) unnamed -= reason.ofAttacker ? reason.amount : 0;
  if (unnamed > 0) reasons.push_back({true, battleTrack, unnamed});

  std::ranges::stable_sort(reasons, {}, [](const HitReason& reason) {
    return std::ranges::find(readOutOrder, reason.flavor) - std::begin(readOutOrder);
  });
  return reasons;
}

}  // namespace client::match
