/*
 * Turns a player's board, cards and supplies into two separate judgments. The first is a rate of
 * points per turn, from which the number of turns left until a win follows. The second is a yes or
 * no on whether the player has built up enough to be worth attacking. The helpers hold the
 * formulas of single factions, and the member functions pick one by the dynamic type of the
 * player. The yes or no rests on its own thresholds and not on the rate, so tuning one does not
 * move the other.
 */
#include <algorithm>
#include <cmath>

#include "ai/anti_leader/anti_leader.h"
#include "foundation/util/decimal.h"
#include "foundation/util/extremes.h"
#include "game/board/kavon_board.h"
#include "game/content/archetype_ids.h"
#include "game/entities/partners.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/factions/wendrik/wendrik_player.h"

// Estimates how soon each faction will win, and whether it is strong enough to be attacked.
namespace ai {
namespace {

using enum Suits;

// Matches the suit exactly. Bird cards are not added to the other suits here, so a caller that
// wants them as wild cards has to add them itself.
int countSuit(const std::vector<Entity*>& cards, Suits suit) {
  return static_cast<int>(std::ranges::count(cards, suit, [](const Entity* card) { return Suit(*card); }));
}

// Takes the highest points among the three building types that have a valid location now. If no
// type has one, the estimate is 1.
double bestBuilding(OstrelBryxPlayer& player) {
  std::vector<int> points;
  for (const BuildingTypes type : {BuildingTypes::Sawmill, BuildingTypes::Workshop, BuildingTypes::Recruiter}) {
    if (!player.ValidBuildLocationsForType(type, true).empty()) points.push_back(player.GetVPForBuilding(type));
  }
  return MaxOrElse(points, 1);
}

// Returns the points for the roosts plus 1, less the expected cost of turmoil. A decree of 8 or more cards is expected
// to cause turmoil, and each bird card in it then costs a point.
double roostsLessTurmoil(SkerraDynastiesPlayer& player) {
  const std::vector<Entity*> decree = player.DecreeCards();
  // With 4 roost points and a decree of 9 cards, 3 of them birds, this gives 4 + 1 - 3 = 2. With 7
  // cards nothing is deducted, and it gives 5.
  return ISkerraPlayerPropertiesUtils::GetRoostPoints(player) + 1 - (decree.size() >= 8 ? countSuit(decree, Bird) : 0);
}

// Returns how many times the player could spread sympathy with its cards if each time cost as many cards as in the
// cheapest clearing. Returns nullopt if no sympathy can be placed.
std::optional<double> spreadings(FenlowAlliancePlayer& player) {
  std::vector<int> costs;
  for (const KavonBoardNode* node : IAlliancePlayerPropertiesUtils::GetAvailableNodesForSympathy(player, true)) {
    costs.push_back(player.CostOfSpreadingSympathy(*node));
  }
  // The minimum below needs at least one cost, because std::ranges::min is undefined for an empty
  // range.
  if (costs.empty()) return std::nullopt;
  const std::vector<Entity*>& supporters = player.supporters->Children();
  const int ofOneSuit =
      std::max({countSuit(supporters, Rabbit), countSuit(supporters, Fox), countSuit(supporters, Mouse)});
  // Supporters count for the most frequent suit plus birds, while hand cards count whatever their
  // suit is. With 2 rabbits, 1 fox, 1 bird and 3 cards in hand, that is 2 + 1 + 3 = 6, so a
  // cheapest cost of 2 gives 3 spreadings. The double keeps fractions, such as 5 / 2 = 2.5.
  const double cards = ofOneSuit + countSuit(supporters, Bird) + std::ssize(player.hand->Children());
  return cards / std::ranges::min(costs);
}

// Returns the expected points for gardens. Each suit scores if there is a card of it in the hand.
double gardenPoints(VessaCultPlayer& player) {
  // A card misses a given suit with a chance of 2/3, so a hand of 2 cards has the suit with a
  // chance of 1 - 4/9, about 0.56. An empty hand gives 0.
  const double chanceOfSuit = 1 - std::pow(2.0 / 3, player.hand->Children().size());
  double points = 0;
  for (const Suits suit : {Rabbit, Fox, Mouse}) points += chanceOfSuit * player.GetGardenVP(suit).value_or(0);
  return RoundToInt(points);
}

// Counts one point for each node that the player controls, but only while the tally card lies in
// its persistent area.
int pointsFromTally(KavonPlayerEntity& player) {
  const auto isTally = [](const Entity* card) { return ArchID(*card) == archetypes::RuleTallyBird; };
  if (std::ranges::none_of(player.persistentArea->Children(), isTally)) return 0;
  return static_cast<int>(player.GetControlledNodes(false).size());
}

bool canRecruitForEveryCard(SkerraDynastiesPlayer& player) {
  const std::vector<Entity*> roosts = player.GetActiveBuildings(BuildingTypes::Roost);
  // A fox card needs a roost in a fox clearing, while a bird card is not tied to a suit. An empty
  // column passes, because all_of is true for an empty range.
  return std::ranges::all_of(player.recruitDecree->Children(), [&](const Entity* card) {
    const auto matches = [&](const Entity* roost) { return Suit(*roost->Parent()) == Suit(*card); };
    return Suit(*card) == Bird || std::ranges::any_of(roosts, matches);
  });
}

}  // namespace

double AntiLeaderUtils::ExpectedPointsPerTurn(KavonPlayerEntity& player) {
  // This rate stays in place for a player whose type matches none of the branches below.
  double points = 3;
  if (auto* ostrel = dynamic_cast<OstrelBryxPlayer*>(&player)) {
    points = bestBuilding(*ostrel);
  } else if (auto* skerra = dynamic_cast<SkerraDynastiesPlayer*>(&player)) {
    points = roostsLessTurmoil(*skerra);
  } else if (auto* alliance = dynamic_cast<FenlowAlliancePlayer*>(&player)) {
    if (const auto sympathy = spreadings(*alliance)) return *sympathy;
    points = 0;
  } else if (auto* wanderer = dynamic_cast<WendrikPlayer*>(&player)) {
    // The floating-point divisor keeps the fraction: 7 unexhausted items give 2 points, and 5 give
    // about 1.4.
    points = wanderer->GetAllUnexhaustedItems().size() / 3.5;
  } else if (auto* cult = dynamic_cast<VessaCultPlayer*>(&player)) {
    points = gardenPoints(*cult);
  } else if (auto* trader = dynamic_cast<EbblingCompanyPlayer*>(&player)) {
    points = RoundToInt(trader->funds->Children().size() * 0.5);
  }
  return points + pointsFromTally(player);
}

double AntiLeaderUtils::ExpectedTurnsToWin(KavonPlayerEntity& player) {
  // A player that is 10 points short and expects 2.5 a turn needs 4 turns. The rate is a double,
  // so a rate of 0 gives infinity here instead of an integer division by zero.
  return (player.MyScoreToWin() - VictoryPoints(player)) / ExpectedPointsPerTurn(player);
}

bool AntiLeaderUtils::MayInterveneAgainstPlayer(const KavonPlayerEntity& source, KavonPlayerEntity& target) {
  if (Spares(source, target)) return false;
  if (dynamic_cast<OstrelBryxPlayer*>(&target)) {
    // Sawmills and wood count together, so 2 sawmills with 1 wood token are enough, but 2 sawmills
    // alone are not.
    return target.GetActiveBuildings(BuildingTypes::Sawmill).size() + target.GetActiveTokens(TokenTypes::Wood).size() >
           2;
  }
  if (auto* skerra = dynamic_cast<SkerraDynastiesPlayer*>(&target)) return canRecruitForEveryCard(*skerra);
  if (auto* alliance = dynamic_cast<FenlowAlliancePlayer*>(&target)) {
    const auto onBoard = target.GetActivePieces(PieceTypes::Warrior, target.faction).size();
    return alliance->officerPile->Children().size() + target.warriorArea->Children().size() + onBoard > 7;
  }
  if (auto* wanderer = dynamic_cast<WendrikPlayer*>(&target)) {
    // Needs at least 4 unexhausted items, and less than half of all items damaged. With 7 items, 3
    // damaged ones pass (7 > 6). With 6 items they don't (6 > 6 is false).
    return wanderer->GetAllUnexhaustedItems().size() > 3 &&
           wanderer->AllItems().size() > 2 * wanderer->GetAllDamagedItems().size();
  }
  if (dynamic_cast<VessaCultPlayer*>(&target)) return target.GetActiveBuildings(BuildingTypes::Garden).size() > 3;
  const auto* trader = dynamic_cast<EbblingCompanyPlayer*>(&target);
  // The cast gives null for a faction that no branch above has handled, and the answer is then
  // false.
  return trader && trader->funds->Children().size() > 5;
}

}  // namespace ai
