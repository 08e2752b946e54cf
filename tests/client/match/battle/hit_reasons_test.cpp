/*
 * Checks how the outcome of a battle is told: which die each side shows, and which reasons add up
 * to its hits. The tests fill a CombatInfo by hand through rolled() and compare what DiceOf and
 * HitReasons make of it with literal values, so no match has to run.
 */
#include "client/match/battle/hit_reasons.h"

#include <gtest/gtest.h>

#include "game/records/playmat_records.h"

namespace client::match {
namespace {

// The record after the roll, with three warriors a side.
CombatInfo rolled(BattleDice thrown, BattleDice dealt, bool defenderTakesHigh = false) {
  CombatInfo battle{.attacker = AccountID::New(), .defender = AccountID::New()};
  battle.roll1 = thrown.attacker;
  battle.roll2 = thrown.defender;
  battle.hasDieAdvantage = defenderTakesHigh ? battle.defender : battle.attacker;
  battle.maxAttackerHits = battle.maxDefenderHits = 3;
  battle.attackerRoll = dealt.attacker;
  battle.defenderRoll = dealt.defender;
  battle.attackerDamageMods = {{CappedRoll, dealt.attacker}};
  battle.defenderDamageMods = {{CappedRoll, dealt.defender}};
  return battle;
}

TEST(HitReasons, EachSideShowsTheDieThatItHasTaken) {
  const struct {
    BattleDice thrown;
    bool defenderTakesHigh;
    BattleDice taken;
  } cases[] = {
      {{3, 1}, false, {3, 1}}, {{1, 3}, false, {3, 1}}, {{3, 1}, true, {1, 3}},
      {{1, 3}, true, {1, 3}},  {{2, 2}, true, {2, 2}},  {{0, 2}, false, {0, 2}},  // the last is fixed by a lesson
  };
  for (const auto& [thrown, defenderTakesHigh, taken] : cases) {
    // In the last case the attacker has the advantage and would take the 2, yet 0 was dealt for
    // it. What was dealt must win over the flag.
    EXPECT_EQ(DiceOf(rolled(thrown, taken, defenderTakesHigh)), taken) << thrown.attacker << " " << thrown.defender;
  }
}

TEST(HitReasons, TheyAccountForEveryHitInTheOrderOfTelling) {
  CombatInfo battle = rolled({1, 3}, {2, 1});
  battle.maxAttackerHits = 2;
  // Vanguard explains one of these two extra hits, so the remaining one is told as BattleTrack.
  // The attacker's die of 3 is cut to 2, hence CappedRoll -1, while the defender's 1 is dealt in
  // full and gives no such reason.
  battle.attackerExtraHits = 2;
  battle.attackerDamageMods.push_back({"Vanguard", 1});
  battle.defenderDamageMods.insert(battle.defenderDamageMods.begin(), {"WardenProtector"});
  battle.defenderDamageMods.push_back({"AutoAmbush", 1});
  std::vector<HitReason> told = {{true, CappedRoll, -1},
                                 {false, "WardenProtector", 0},
                                 {true, "Vanguard", 1},
                                 {false, "AutoAmbush", 1},
                                 {true, "BattleTrack", 1}};
  EXPECT_EQ(HitReasons(battle), told);

  // The flag turns this modifier against the other side: it stands in the defender's list but is
  // told as the attacker's.
  battle.defenderDamageMods.push_back({"Hitguard", -2, true});
  battle.attackerRoll = 0;
  told.push_back({true, "Hitguard", -2});
  EXPECT_EQ(HitReasons(battle), told);
}

}  // namespace
}  // namespace client::match
