/*
 * Sets the price of each service as a base price plus a tweak for the service and an occasional
 * random step, limited to the allowed range. The base depends on the player's funds and on how
 * much was sold lately, and is the same for all services. The tweak compares the service's share
 * of recent sales with an expected share, and adds what the hand or the board says about its
 * appeal. The sales are counted from the recorded history whenever they are needed, so no state is
 * kept between calls.
 */
#include "ai/ebbling/ebbling_pricing.h"

#include <algorithm>
#include <cmath>

#include "ai/ebbling/ebbling_company_ai_profile.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ebbling/prices.h"

namespace ai::EbblingPricing {
namespace {

int playersOf(const AIProfile& profile) { return static_cast<int>(profile.kavonMatch.players.size()); }

struct Sales {
  int ever = 0;
  int lately = 0;  // in the last two rounds
  OrderedMap<EbblingService, int> latelyByService;
};

Sales salesOf(const AIProfile& profile) {
  const int now = profile.kavonPlaymat.OnTurn();
  Sales sales;
  for (const auto& [turn, sold] :
       profile.player.GetAttributeValue(KavonAttributes::RecordedBoughtServicesThisGame, {})) {
    for (const auto& [service, count] : sold) {
      sales.ever += count;
      // The window excludes the current turn. With 4 players on turn 10, it covers turns 2 to 9.
      // `ever` has already counted the sale, whatever its turn.
      if (turn < now - 2 * playersOf(profile) || turn >= now) continue;
      sales.lately += count;
      sales.latelyByService[service] += count;
    }
  }
  return sales;
}

int demandFor(const AIProfile& profile, EbblingService service) {
  Sales sales = salesOf(profile);
  // After the first round or so, at most one sale in the whole game means that prices are too
  // high, so every service gets cheaper. With 4 players, this starts on turn 6.
  if (sales.ever <= 1 && profile.kavonPlaymat.OnTurn() > playersOf(profile) + 1) return -1;

  const float expected = (service == EbblingService::HandCard ? 0.7F : 0.2F) * sales.lately;
  const float excess = sales.latelyByService[service] - expected;
  const AIConstantsRef& tuning = profile.Constants();
  // The demand must miss the expectation by more than both thresholds to change the price. Without
  // recent sales, `expected` and `excess` are both 0, and an absolute threshold of 0 or more
  // returns here before the division by zero.
  if (std::abs(excess) <= tuning.EbblingServiceAbsoluteUtilizationThreshold ||
      std::abs(excess) / expected <= tuning.EbblingServiceRelativeUtilizationThreshold) {
    return 0;
  }
  return excess > 0 ? 1 : -1;
}

// Returns whether mercenaries would help another player: one who is outnumbered in a clearing with warriors for hire,
// and has buildings or tokens to lose there.
bool mercenariesAreWanted(EbblingCompanyPlayer& player) {
  for (KavonBoardNode* clearing : player.GetAreasWithWarriors()) {
    const FactionCount strongest = HighestEnemyWarrior(*clearing, player);
    for (const KavonPlayerEntity* other : player.match.players) {
      if (other == &player || other->faction == strongest.faction) continue;
      const int* pieces = clearing->FactionCounts(false).Find(other->faction);
      // A faction without an entry has 0 pieces. If the strongest rival has 5 warriors, another
      // player with 3 pieces qualifies, but one with 4 doesn't.
      if (EnemyTokens(*clearing, other->faction) > 0 && (pieces ? *pieces : 0) <= strongest.count - 2) return true;
    }
  }
  return false;
}

int qualityOfHand(AIProfile& profile, bool isOpening) {
  const std::vector<Entity*>& hand = profile.player.hand->Children();
  if (hand.empty()) return 0;
  int best = 0;
  int sum = 0;
  for (const Entity* card : hand) {
    const int value = profile.CardValue(*card);
    best = std::max(best, value);
    sum += value;
  }
  const int average = sum / static_cast<int>(hand.size());
  // The conditions become 1 or 0, so an opening hand never lowers the price. Later, a hand with
  // the values 90 and 62 gives 1, one with 90 and 58 gives 0, and one with 70 and 50 gives -1.
  if (isOpening) return best > 74 && average > 64;
  if (best <= 70 && average < 61) return -1;
  return best > 89 && average > 74;
}

}  // namespace

int BaseServicePrice(const EbblingCompanyAIProfile& profile) {
  const int capital = profile.TotalCapital();
  const int sold = salesOf(profile).lately;
  // The turns that the other players have in two rounds. With 4 players these are 6, so up to 2
  // sales keep the price at 2, and 6 sales raise it to 4. In between it is 3, or 4 with more than
  // 9 funds. Few sales win over large funds, because they are tested first.
  const int turnsOfBuyers = 2 * playersOf(profile) - 2;
  if (capital <= 3 || 10 * sold <= 4 * turnsOfBuyers) return 2;
  return capital > 9 || 10 * sold >= 9 * turnsOfBuyers ? 4 : 3;
}

int ServiceDependentPriceTweak(EbblingCompanyAIProfile& profile, EbblingService service) {
  const bool isOpening = profile.kavonPlaymat.OnTurn() == 0;
  const int demand = demandFor(profile, service);
  if (service == EbblingService::HandCard) return demand + qualityOfHand(profile, isOpening);
  // `isOpening` counts as 1, which makes this service cheaper on turn 0.
  if (service == EbblingService::Riverboats) return demand - isOpening;
  return demand + mercenariesAreWanted(profile.player);
}

EbblingPrices ChoosePrices(EbblingCompanyAIProfile& profile) {
  const int base = BaseServicePrice(profile);
  EbblingPrices prices;
  for (EbblingService service : EbblingCompanyPlayer::EbblingServices) {
    int jitter = 0;
    if (profile.Chance(profile.Constants().EbblingServicePriceRandomness)) {
      jitter = profile.kavonMatch.random.Next(2) == 0 ? 1 : -1;
    }
    const int tweak = ServiceDependentPriceTweak(profile, service);
    // Clamping comes last, so a step beyond a limit has no effect. The sum can leave the range: 2
    // - 1 - 1 is 0.
    prices[service] = std::clamp(base + tweak + jitter, LowestServicePrice, HighestServicePrice);
    profile.AILog(
        "Setting Ebbling price for {0} to {1} based on base: {2} + service specific concerns: {3} + random jitter: {4}",
        service, prices[service], base, tweak, jitter);
  }
  return prices;
}

}  // namespace ai::EbblingPricing
