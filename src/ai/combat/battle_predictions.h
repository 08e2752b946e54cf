#pragma once

#include <string>

#include "ai/ai.h"
#include "foundation/util/decimal.h"
#include "game/enums.h"

namespace ai {

// The expected result of a battle for the attacker, as the average over all rolls of the two dice. The assets of a side
// are its pieces that aren't warriors.
struct BattlePredictions {
  Decimal expectedHits;                // enemy pieces hit, without the extra hit against a defenseless enemy
  Decimal expectedDamages;             // own pieces that are removed
  Decimal expectedRemovedEnemyTokens;  // assets of the defender that are removed
  Decimal expectedLostTokens;          // own assets that are removed; also included in `expectedDamages`

  // Only uses the given numbers, which needn't match the board. Borrowed warriors fight for the attacker, and take
  // every second hit that it suffers, beginning with the first.
  static BattlePredictions PredictBattle(int attackingWarriors, int attackingAssets, int borrowedWarriors,
                                         Factions defender, int defendingWarriors, int defendingAssets);

  std::string ToString() const;
};

// The average number of hits that the dice give each side, limited to the maximum of that side.
struct HitsOfBoth {
  Decimal attacker;
  Decimal defender;
};
HitsOfBoth ExpectedHits(int attackerMaxHits, int defenderMaxHits, Factions defender);

}  // namespace ai
