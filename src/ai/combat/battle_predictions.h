#pragma once

#include <string>

#include "ai/ai.h"
#include "foundation/util/decimal.h"
#include "game/enums.h"

namespace ai {

// What a battle brings the attacker, as the mean over all that the two dice can show. Assets are a side's pieces that
// are no warriors.
struct BattlePredictions {
  Decimal expectedHits;                // that land, without the extra one against the defenceless
  Decimal expectedDamages;             // own pieces that fall
  Decimal expectedRemovedEnemyTokens;  // assets of the defender that fall
  Decimal expectedLostTokens;          // the assets among the damages

  // Arithmetic only, so the counts may be made up. Borrowed warriors fight for the attacker, and take every other hit.
  static BattlePredictions PredictBattle(int attackingWarriors, int attackingAssets, int borrowedWarriors,
                                         Factions defender, int defendingWarriors, int defendingAssets);

  std::string ToString() const;
};

// The hits that the dice deal on average, when neither side deals more than its maximum.
struct HitsOfBoth {
  Decimal attacker;
  Decimal defender;
};
HitsOfBoth ExpectedHits(int attackerMaxHits, int defenderMaxHits, Factions defender);

}  // namespace ai
