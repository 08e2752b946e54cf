/*
 * Turns the board and the player's own areas into numbers and yes-or-no answers for the alliance's
 * decisions. A move is judged by scoring both of its clearings the same way and comparing the
 * difference with a threshold. The methods keep no results of their own, so a new call is needed
 * after pieces move.
 */
#include <algorithm>
#include <cmath>

#include "ai/fenlow/fenlow_alliance_ai_profile.h"
#include "foundation/util/decimal.h"
#include "game/board/kavon_board.h"
#include "game/entities/partners.h"

namespace ai {
namespace {

constexpr int valueOfGuardedKeep = -2;
constexpr int valueOfRoomForSympathy = 2;
constexpr int threatToUnguarded = 10;

int priceOfWarriorFundAtSupply(int warriorsLeft) {
  // The clamp keeps the power's base from going negative, which would give NaN, so an empty supply
  // costs the full 18. With 5 warriors left, 3 to the power 1.5 is about 5.2, and the price is 13.
  return RoundToInt(18 - std::pow(0.6 * std::max(warriorsLeft, 0), 1.5));
}

}  // namespace

int FenlowAllianceAIProfile::ValueOfClearing(const KavonBoardNode& clearing) {
  const int guards =
      EnemyWarriors(clearing, Factions::OstrelBryx) + EnemyWarriors(clearing, Factions::MechanicalOstrel);
  // A guarded keep counts as -2, however many enemy pieces stand there.
  int value = clearing.HasKeep() && guards > 0 ? valueOfGuardedKeep : AllEnemyPieces(clearing, player);
  if (!clearing.HasSympathy()) value += valueOfRoomForSympathy;
  return value + RoundToInt(ValuableClearingToMoveToScalar(clearing) * Constants().MoveToValuableLocationBuff);
}

std::optional<int> FenlowAllianceAIProfile::BestEnemyClearingValue(const KavonBoardNode& clearing) {
  OrderedSet<Factions> seen;
  std::optional<int> best;
  for (const Entity* piece : clearing.Children()) {
    const Factions enemy = Faction(*piece);
    if (enemy == Factions::Invalid || enemy == player.faction || Spares(player, enemy) || !seen.insert(enemy)) continue;
    // An empty optional is less than any value, so the first enemy counts even if its value is
    // negative.
    best = std::max(best, std::optional(EnemyClearingValue(clearing, enemy)));
  }
  return best;
}

bool FenlowAllianceAIProfile::IsValuableMove(const KavonBoardNode& source, const KavonBoardNode& destination) {
  return ValueOfClearing(destination) - ValueOfClearing(source) > Constants().FenlowMoveToThreshold;
}

int FenlowAllianceAIProfile::ThreatLevel(const KavonBoardNode& location, int friendlyDiff) {
  int enemies = AllEnemyWarriors(location, player);
  // Each neighbor is halved and rounded down separately: 3 and 1 enemies add 1 in total.
  for (const KavonBoardNode* neighbor : location.Neighbors()) enemies += AllEnemyWarriors(*neighbor, player) / 2;
  const int defenders = PlayerWarriors(location, player) + friendlyDiff;
  return defenders < 1 ? enemies + threatToUnguarded : enemies / defenders;
}

bool FenlowAllianceAIProfile::IsProtectedKeep(const KavonBoardNode& source, const KavonBoardNode& destination) {
  const int strength =
      EnemyWarriors(destination, Factions::MechanicalOstrel) + 2 * EnemyWarriors(destination, Factions::OstrelBryx);
  return !destination.HasKeep() && PlayerWarriors(source, player) - 1 < strength;
}

bool FenlowAllianceAIProfile::UnderMartialLaw(const Entity& location) const {
  return std::ranges::any_of(kavonMatch.players, [&](const KavonPlayerEntity* other) {
    // The three warriors must belong to one player.
    return other != &player && EnemyWarriors(location, other->faction) > 2;
  });
}

int FenlowAllianceAIProfile::FactionSpecificProgressTowardsVictory() {
  const auto count = [](const Entity* area) { return static_cast<int>(area->Children().size()); };
  return player.GetVPForSpreadingSympathy() + (count(player.hand) + count(player.supporters)) / 2 +
         count(player.officerPile);
}

AIProfile::ServiceCurrency FenlowAllianceAIProfile::EbblingServiceCurrencyInfo() {
  const int supply = static_cast<int>(player.warriorArea->Children().size());
  return {supply, [supply](int price) {
            int cost = 0;
            // Each warrior paid makes the next dearer: from a supply of 5, a price of 2 costs 13 +
            // 14 = 27.
            for (int paid = 0; paid < price; ++paid) cost += priceOfWarriorFundAtSupply(supply - paid);
            return cost;
          }};
}

}  // namespace ai
