#include <algorithm>
#include <cmath>
#include <vector>

#include "ai/vessa/vessa_cult_ai_profile.h"
#include "foundation/util/extremes.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/entities/partners.h"
#include "game/factions/pieces.h"
#include "game/factions/vessa/convert_and_sanctify.h"

namespace ai {
namespace {

constexpr int notWorthIt = -1;
constexpr int rankOfWinningScore = 1000;

}  // namespace

// ---- Conspiracies

int VessaCultAIProfile::RankOfConverting(Entity& warrior) {
  KavonBoardNode& clearing = ClearingOf(warrior);
  const bool weakensStrongest = HighestEnemyWarrior(clearing, player).faction == Faction(warrior);
  return RoundToInt(ScoreForWarriorPlacement(clearing, weakensStrongest ? -1 : 0));
}

int VessaCultAIProfile::RankOfSanctifying(Entity& building) {
  const AIConstantsRef& tuning = Constants();
  const Entity& clearing = *building.Parent();

  // The new garden's current protection matters less if enough warriors can still be added this turn, by converting and
  // recruiting.
  const int discount = player.OutcastType() == OutcastTypes::Hated ? 1 : 0;
  const int acolytesLeft = std::ssize(player.acolytes->Children()) - (CultSanctifyAbility::AcolyteCost - discount);
  const int converts =
      std::min({acolytesLeft / (CultConvertAbility::AcolyteCost - discount), AllEnemyWarriors(clearing, player),
                static_cast<int>(player.warriorArea->Children().size())});
  Decimal score = ScoreGardenPlacement(clearing, false);
  if (converts + cardsOf(Suit(clearing)) >= tuning.CultGardenMinDefenders) {
    score = std::max(score, ScoreGardenPlacement(clearing, true));
  }

  const BuildingTypes type = BuildingType(building);
  const int harm = type == BuildingTypes::Base                                          ? tuning.CultSanctifyThreshold
                   : type == BuildingTypes::Sawmill || type == BuildingTypes::Recruiter ? 10
                                                                                        : 5;
  const int rank = RoundToInt(score + harm);
  return 100 * rank < tuning.CultSanctifyThreshold ? notWorthIt : rank;
}

int VessaCultAIProfile::RankOfCrusadingWith(Entity& warrior) {
  KavonBoardNode& source = ClearingOf(warrior);
  const int moving = GetWarriorsToMove(source, PlayerWarriors(source, player));
  std::vector<int> ranks;
  for (KavonBoardNode* destination : AsEntities<KavonBoardNode>(player.GetNodesToMoveTo(source, 0), kavonMatch)) {
    ranks.push_back(ValuationForMove(source, *destination) + valueOfArrivalBattle(*destination, moving));
  }
  return MaxOrElse(ranks, notWorthIt);
}

// Returns the value of the best battle that `attackers` warriors could fight after they have moved to the destination,
// or 0 if no battle is worth it. All pieces at the destination are counted as they are before the move.
int VessaCultAIProfile::valueOfArrivalBattle(KavonBoardNode& destination, int attackers) const {
  const int assets = std::max(0, PlayerPieces(destination, player) - attackers);
  int best = 0;
  for (const auto& [enemy, count] : destination.FactionCounts()) {
    if (Spares(player, enemy)) continue;
    const auto battle =
        BattlePredictions::PredictBattle(attackers, assets, PlayerBorrowedWarriors(destination, player, enemy), enemy,
                                         EnemyWarriors(destination, enemy), EnemyTokens(destination, enemy));
    const Decimal setback = std::max<Decimal>(0, battle.expectedDamages - battle.expectedHits);
    best = std::max(best, RoundToInt(5 * battle.expectedLostTokens) - RoundToInt(Decimal(1.2) * setback));
  }
  return best;
}

// ---- Rituals

int VessaCultAIProfile::RankOfBuildingIn(Entity& clearing) {
  const Decimal score = ScoreGardenPlacement(clearing, false);
  if (RoundToInt(score * 100) < Constants().CultBuildThreshold) return notWorthIt;
  return RoundToInt(score + Constants().CultBuildWeight);
}

int VessaCultAIProfile::RankOfRecruitingIn(Entity& clearing) {
  return RoundToInt(Constants().CultRecruitWeight +
                    ScoreForWarriorPlacement(dynamic_cast<KavonBoardNode&>(clearing), 0));
}

// Returns the points for scoring with one card of each suit.
int VessaCultAIProfile::pointsInHand() const {
  int points = 0;
  for (const Entity* card : DistinctBy(player.GetCardsForScoring(), [](const Entity* one) { return Suit(*one); })) {
    points += gardenPoints(Suit(*card));
  }
  return points;
}

int VessaCultAIProfile::RankOfScoringWith(Entity& card) {
  const int points = gardenPoints(Suit(card));
  if (points > 0 && pointsInHand() >= PointsToWin()) return rankOfWinningScore;

  // Spending a card is no loss if the player would have to discard one after drawing in the evening anyway, or if no
  // opponent is left on the map, so that only points matter.
  const bool isSpare =
      HandLimit - std::ssize(player.GetCardsForScoring()) < player.AdditionalDraws() + 1 || IsTeamAlone(player);
  const int gain = RoundToInt(std::pow(points, 3.1)) - (isSpare ? -1 : GetCraftScore(card));
  // Scoring with the last card of a suit gets a higher rank. If another ritual used this card first, the player
  // couldn't score with the suit any more in this turn.
  return std::max(gain, 0) * (cardsOf(Suit(card)) == 1 ? 10 : 1);
}

}  // namespace ai
