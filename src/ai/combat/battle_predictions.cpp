/*
 * Predicts battles from piece counts alone. PredictBattle() plays through all 16 equally likely
 * rolls of two dice with the faces 0 to 3, adds up whole pieces, and divides the sums only at the
 * end. ExpectedHits() is a shortcut that starts from the known means of the dice. Both use the
 * same rule for which side gets the higher die.
 */
#include "ai/combat/battle_predictions.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

namespace ai {
namespace {

constexpr int dieFaces = 4;

bool takesHigherDie(Factions defender) { return defender == Factions::FenlowAlliance; }

Decimal meanOfAllRolls(int sum) { return Decimal(sum) / (dieFaces * dieFaces); }

}  // namespace

BattlePredictions BattlePredictions::PredictBattle(int attackingWarriors, int attackingAssets, int borrowedWarriors,
                                                   Factions defender, int defendingWarriors, int defendingAssets) {
  const bool isDefenseless = defendingWarriors == 0 && attackingWarriors > 0;
  int landed = 0;
  int damages = 0;
  int removed = 0;
  int lost = 0;
  for (int first = 0; first < dieFaces; ++first) {
    for (int second = 0; second < dieFaces; ++second) {
      int attackerDie = std::max(first, second);
      int defenderDie = std::min(first, second);
      // The attacker normally gets the higher die. Against this defender, the dice change sides.
      if (takesHigherDie(defender)) std::swap(attackerDie, defenderDie);

      const int hits = std::min(attackingWarriors + borrowedWarriors, attackerDie);
      // Hits beyond the defender's last piece don't count: 3 hits on 1 warrior and 1 asset add 2.
      landed += std::min(hits, defendingWarriors + defendingAssets);
      removed += std::clamp(isDefenseless ? attackerDie + 1 : hits - defendingWarriors, 0, defendingAssets);

      const int hitsBack = std::min({defendingWarriors, defenderDie, attackingWarriors + attackingAssets});
      for (int hit = 0; hit < hitsBack; ++hit) {
        if (borrowedWarriors > 0 && hit % 2 == 0) continue;
        ++damages;
        // Warriors fall before assets. Without borrowed warriors, 3 hits on 1 warrior and 2 assets
        // give 3 damages, 2 of them lost assets.
        if (hit >= attackingWarriors) ++lost;
      }
    }
  }
  return {meanOfAllRolls(landed), meanOfAllRolls(damages), meanOfAllRolls(removed), meanOfAllRolls(lost)};
}

std::string BattlePredictions::ToString() const {
  return fmt::format("BattlePredictions( [Hits: {}] [Damages: {}] [Removed: {}] [Lost: {}] )", expectedHits.ToString(),
                     expectedDamages.ToString(), expectedRemovedEnemyTokens.ToString(), expectedLostTokens.ToString());
}

HitsOfBoth ExpectedHits(int attackerMaxHits, int defenderMaxHits, Factions defender) {
  // The means over the 16 rolls: 34/16 for the higher die and 14/16 for the lower one. The limit
  // applies to the mean, not to each roll, so a maximum of 2 gives 2 here, while limiting each
  // roll would give 27/16.
  static const Decimal higherDie(2.125);
  static const Decimal lowerDie(0.875);
  const bool swapped = takesHigherDie(defender);
  return {std::min<Decimal>(swapped ? lowerDie : higherDie, attackerMaxHits),
          std::min<Decimal>(swapped ? higherDie : lowerDie, defenderMaxHits)};
}

}  // namespace ai
