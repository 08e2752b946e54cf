/*
 * Rates garden sites, warrior placements, moves and trader services for an AI player whose points
 * come from gardens. ScoreGardenPlacement is the common measure: the values for recruiting, moving
 * and rule scale it, and they pass true so that the warriors already present don't change it.
 * ClearingMinimumDefenders and IsWellProtected tell whether a garden is in danger, which steers
 * both recruiting and moving. Moves to buildable clearings reuse ScoreForWarriorPlacement, so a
 * change to the recruiting scores shifts those moves too.
 */
#include <algorithm>
#include <cmath>
#include <string_view>

#include "ai/vessa/vessa_cult_ai_profile.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/tracks.h"

namespace ai {
namespace {

int piecesIn(const Entity& clearing, bool (*counts)(BuildingTypes)) {
  return static_cast<int>(
      std::ranges::count_if(clearing.Children(), [&](const Entity* piece) { return counts(BuildingType(*piece)); }));
}

}  // namespace

// ---- Gardens

int VessaCultAIProfile::ClearingMinimumDefenders(const Entity& clearing) const {
  const int gardens = piecesIn(clearing, [](BuildingTypes type) { return type == BuildingTypes::Garden; });
  if (gardens == 0) return 0;
  // Only the second garden raises the minimum. A third one adds nothing more.
  return Constants().CultGardenMinDefenders + (gardens >= 2 ? 1 : 0);
}

// The player needs strictly more warriors than the strongest single enemy, not than all enemies
// together. An empty clearing fails, because 0 > 0 is false.
bool VessaCultAIProfile::IsWellProtected(const Entity& clearing) const {
  const int warriors = PlayerWarriors(clearing, player);
  return warriors > HighestEnemyWarrior(clearing, player).count && warriors >= ClearingMinimumDefenders(clearing);
}

Decimal VessaCultAIProfile::ScoreGardenPlacement(const Entity& clearing, bool forWarriorPlacement) const {
  const Suits suit = Suit(clearing);
  const Entity* gardens = player.TrackFor(suit);
  if (!gardens) return 0;

  // `slot` describes the garden that would be built next. If all gardens of this suit have been built, the slot of the
  // last one is used instead.
  const Track track(*gardens);
  const TrackPositionInfo slot = track.Next(track.LastUncovered());
  // Counts the gardens of this suit as if the next one were already built. Once the track is
  // empty, there is no next one to add.
  const int number = track.Uncovered() + (gardens->Children().empty() ? 0 : 1);
  // A garden that draws a card gains 15, which usually outweighs the rest. For the second garden
  // with no draw and 2 points, the score is 2.2 + 0 + 3.48, or about 5.7.
  Decimal score = number * Decimal(1.1) + 15 * slot.drawRate + Decimal(std::pow(slot.victoryPoints, 1.8));

  if (!forWarriorPlacement) score *= protectionFactor(clearing, slot.drawRate != 0);
  // With two cards, one can build the garden and the other can score it.
  if (cardsOf(suit) >= 2) score *= Decimal(1.1) + Decimal(slot.victoryPoints) / 3;
  // A garden of this suit could help to pay for such a card. The bonus is given once, however many
  // cards in the hand need the suit.
  const auto isCraftedThere = [suit](const Entity* card) { return std::ranges::count(CraftCost(*card), suit) > 0; };
  if (std::ranges::any_of(player.hand->Children(), isCraftedThere)) score *= Decimal(1.2);
  return score;
}

Decimal VessaCultAIProfile::protectionFactor(const Entity& clearing, bool drawsCard) const {
  const int warriors = PlayerWarriors(clearing, player);
  const int enemies = HighestEnemyWarrior(clearing, player).count;
  const int needed = ClearingMinimumDefenders(clearing);
  if (warriors == 3) return Decimal(1.2);
  if (warriors == 0 && (enemies > 0 || AllAdjacentEnemyWarriors(clearing, player) > 0)) return Decimal(0.1);
  if (warriors >= needed && enemies < needed) return 1;
  if (warriors < enemies) return Decimal(drawsCard ? 0.6 : 0.1);
  return Decimal(0.8);
}

// Rule is worth something extra only if gardens can follow, so each free spot counts. With 2
// spots, 1 of them taken, and a garden score of 4, the result is 1 * 2.5 * 4 = 10. A full clearing
// gives 0.
float VessaCultAIProfile::AdditionalValueForBeingRuler(KavonBoardNode& clearing, bool needMercenariesForRule) {
  if (needMercenariesForRule || cardsOf(Suit(clearing)) < 2) return 0;
  const int taken = piecesIn(clearing, [](BuildingTypes type) { return type != BuildingTypes::None; });
  return static_cast<float>((clearing.BuildableSpots() - taken) * Decimal(2.5) * ScoreGardenPlacement(clearing, true));
}

// ---- Warriors

// The score depends on the kind of clearing. The first check that succeeds decides the kind.
Decimal VessaCultAIProfile::ScoreForWarriorPlacement(KavonBoardNode& clearing, int enemyWarriorAdjustment) {
  const int warriors = PlayerWarriors(clearing, player);
  const FactionCount strongest = HighestEnemyWarrior(clearing, player);
  const int enemies = strongest.count + enemyWarriorAdjustment;
  // Becomes negative if there are more warriors than the basic minimum. The extra defender for a
  // second garden isn't included here.
  const int missing = Constants().CultGardenMinDefenders - warriors;

  const auto found = [&](std::string_view kind, Decimal score, std::string_view color = "yellow") {
    AILog("Recruiting - Found a {}: <color={}>{}</color> -- Clearing: {} Warriors: {} Enemies: {}", kind, color, score,
          clearing, warriors, enemies);
    return score;
  };
  const auto shareOfGarden = [&] { return ScoreGardenPlacement(clearing, true) / 6; };
  const auto gainOfRule = [&] {
    // Compares the value of rule after one more warrior of the player, and the expected change of
    // the enemy, with its value now.
    const float then =
        HavingRuleValue(clearing, {{player.faction, 1}, {strongest.faction, enemyWarriorAdjustment}}, false);
    return Decimal(then - HavingRuleValue(clearing, {}, false));
  };

  if (player.HasGardenAt(&clearing)) {
    if (IsWellProtected(clearing)) {
      // Zero at the minimum and negative above it, so surplus warriors go elsewhere. A minimum of
      // 2 with 4 warriors gives -2.2.
      return found("well protected clearing", (ClearingMinimumDefenders(clearing) - warriors) * Decimal(1.1));
    }
    // Each missing warrior is worth half the garden's score, since a sixth is tripled. Two missing
    // warriors make it the full score.
    if (missing > 0) return found("vulnerable clearing", shareOfGarden() * 3 * missing, "red");
    // Reached if the basic minimum is met, but an enemy is at least as strong or the second garden
    // still lacks its extra defender.
    return found("lightly fortified clearing", shareOfGarden());
  }

  const bool rules = clearing.GetRulingFaction() == player.faction;
  // A tie isn't enough. With 2 warriors against 2 enemies, 3 > 2 wins the rule, but a token of
  // that enemy makes it 3 > 3, which fails.
  const bool winsRule = !rules && warriors + 1 > enemies + EnemyTokens(clearing, strongest.faction);
  if (kavonPlaymat.CanBuildAt(clearing, player)) {
    if (winsRule) return found("buildable clearing that can be built", (shareOfGarden() + gainOfRule()) * Decimal(2.2));
    // The lower bound of 2 prevents a division by zero and limits this part to half a point.
    return found("buildable clearing", shareOfGarden() + Decimal(1) / std::max(enemies - warriors, 2));
  }
  if (winsRule) return found("miscellaneous clearing that will be ruled", gainOfRule());
  if (rules) return found("miscellaneous clearing that is ruled", missing * Decimal(0.55));
  if (missing <= 0) return found("well-protected miscellaneous clearing", -2);
  return found("miscellaneous clearing", Decimal(1) / std::max(warriors + enemies, 2));
}

int VessaCultAIProfile::ValuationForMove(KavonBoardNode& origin, KavonBoardNode& destination) {
  const int warriors = PlayerWarriors(origin, player);
  // At least one warrior moves, so a garden that has just its minimum would fall below it.
  const bool abandonsGarden = player.HasGardenAt(&origin) && (warriors <= ClearingMinimumDefenders(origin) ||
                                                              HighestEnemyWarrior(origin, player).count > 2);
  int value = 0;
  if (abandonsGarden) {
    value = -RoundToInt(ScoreGardenPlacement(origin, true));
  } else if (player.HasGardenAt(&destination) && !IsWellProtected(destination)) {
    value = RoundToInt(ScoreGardenPlacement(destination, true)) + Constants().CultMoveToProtectWeight;
  } else if (kavonPlaymat.CanBuildAt(destination, player)) {
    // Larger groups and warriors already at the destination raise the value. Moving 4 to join 3
    // gives 0.5 + 2 + 1 = 3.5.
    const Decimal strength = Decimal(0.5) + Decimal(GetWarriorsToMove(origin, warriors)) / 2 +
                             Decimal(PlayerWarriors(destination, player)) / 3;
    value = RoundToInt(ScoreForWarriorPlacement(destination, 0) * strength);
  }

  value += RoundToInt(ValuableClearingToMoveToScalar(destination) * Constants().MoveToValuableLocationBuff);
  if (destination.HasSympathy()) value -= OutragePenalty(destination, Factions::FenlowAlliance);
  AILog("NodeValuationForMove for node {} is {}", destination, value);
  return value;
}

// Two warriors stay with a garden. In a ruled clearing where a garden could be built, the number that stays grows with
// the lead over the strongest enemy. At least one warrior moves.
int VessaCultAIProfile::GetWarriorsToMove(KavonBoardNode& source, int max) const {
  int staying = 0;
  if (player.HasGardenAt(&source)) {
    staying = 2;
  } else if (kavonPlaymat.CanBuildAt(source, player) && source.GetRulingFaction() == player.faction) {
    staying = PlayerWarriors(source, player) + 1 - HighestEnemyWarrior(source, player).count;
  }
  // A negative number of staying warriors counts as 0, or else the result could exceed `max`.
  return std::max(max - std::max(staying, 0), 1);
}

// ---- Services and progress

// The cult needs a card of a suit to score the gardens of that suit. So if the player has no card of a suit, and the
// trader offers one, its value depends on the points that these gardens would score.
float VessaCultAIProfile::EbblingServiceValue(EbblingService service) {
  int points = 0;
  if (service == EbblingService::HandCard) {
    for (const Entity* card : kavonMatch.GetPlayerForFaction(Factions::EbblingCompany)->hand->Children()) {
      // Takes the best suit instead of the sum, and skips suits of which the player already has a
      // card.
      if (cardsOf(Suit(*card)) == 0) points = std::max(points, gardenPoints(Suit(*card)));
    }
  }
  // Covers the other services too, because `points` stays 0 for them.
  if (points == 0) return AIProfile::EbblingServiceValue(service);
  return points * 10 / Constants().BuyingEbblingServiceHandCardFactor;
}

int VessaCultAIProfile::FactionSpecificProgressTowardsVictory() {
  // Two cards count as one point of progress, and an odd card is dropped: 5 cards give 2.
  int progress = static_cast<int>(player.hand->Children().size()) / 2;
  for (Suits suit : VessaCultPlayer::ClearingSuits) progress += gardenPoints(suit);
  return progress;
}

}  // namespace ai
