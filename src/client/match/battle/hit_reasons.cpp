#include "client/match/battle/hit_reasons.h"

#include <algorithm>
#include <iterator>
#include <string_view>

#include "game/records/playmat_records.h"

namespace client::match {
namespace {

constexpr const char* battleTrack = "BattleTrack";

// Reasons why a side deals more or fewer hits than it has rolled. These are known as soon as the dice are rolled, and
// the player sees them in this order. After them come the reasons that result from cards: first those of the attacker's
// cards, then those of the defender's, each in the order of play.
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
  // Normally, the side with the advantage takes the higher die. But if a lesson has fixed the dice, roll1 always
  // belongs to the attacker, and roll2 to the defender. This is inferred from the recorded hits.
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

  // The record of the battle names all reasons for extra hits except one, the full battle track of the automated
  // wanderer. So if the attacker has more hits than the other reasons explain, the battle track is the reason for the
  // rest.
  int unnamed = battle.AttackersHits() - dice.attacker;
  for (const HitReason& reason : reasons) unnamed -= reason.ofAttacker ? reason.amount : 0;
  if (unnamed > 0) reasons.push_back({true, battleTrack, unnamed});

  std::ranges::stable_sort(reasons, {}, [](const HitReason& reason) {
    return std::ranges::find(readOutOrder, reason.flavor) - std::begin(readOutOrder);
  });
  return reasons;
}

}  // namespace client::match
