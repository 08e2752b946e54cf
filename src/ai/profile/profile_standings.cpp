#include <algorithm>

#include "ai/profile/ai_profile.h"
#include "game/attributes.h"
#include "game/board/board_layout.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/partners.h"
#include "game/factions/tickwell/vornbotic_player.h"
#include "game/setup/faction_utils.h"
#include "game/setup/match_init_data.h"

// Who is near to winning, and which clearings would get them there.
namespace ai {
namespace {

// How much a clearing matters for somebody's dominance card, or in the scenario.
constexpr double valuable = 1;
constexpr double suspected = 0.1;  // for a dominance card that a rival may have taken
constexpr double possible = 0.05;  // if a rival rules enough clearings for a dominance card, but hasn't activated one

constexpr int cornersToDominate = 2;
constexpr int clearingsToDominate = 3;

Suits dominanceOf(const KavonPlayerEntity& player) {
  return player.GetAttributeValue(KavonAttributes::ActivatedDominance, Suits::Invalid);
}

// Returns whether the player has enough points to activate a dominance card, but not so many that it would rather win
// by points.
bool mightTurnToDominance(const KavonPlayerEntity& player) {
  const int points = VictoryPoints(player);
  return points >= 10 && points <= 20;
}

// Returns null for a node that isn't a corner.
KavonBoardNode* oppositeCorner(const KavonBoardNode& node) {
  const KavonBoard& board = *node.match.playmat->board;
  const int* opposite = board.layout.oppositeCorners.Find(node.Index());
  return opposite ? board.GetEntityWithIndex(*opposite) : nullptr;
}

bool countsFor(Suits dominance, const KavonBoardNode& node) {
  if (dominance == Suits::Bird) return oppositeCorner(node) != nullptr;
  return dominance != Suits::Invalid && dominance == Suit(node);
}

int ruledFor(Suits dominance, const KavonPlayerEntity& player) {
  return static_cast<int>(std::ranges::count_if(player.match.playmat->board->nodes, [&](KavonBoardNode* node) {
    return countsFor(dominance, *node) && node->GetRulingFaction(false) == player.faction;
  }));
}

// Returns how many more clearings the player has to rule to win by this dominance card. For the bird card, only the
// node and its opposite corner count.
int stepsTo(Suits dominance, const KavonPlayerEntity& player, const KavonBoardNode& node) {
  if (dominance != Suits::Bird) return clearingsToDominate - ruledFor(dominance, player);
  KavonBoardNode* opposite = oppositeCorner(node);
  if (!opposite) return cornersToDominate;
  return cornersToDominate - (opposite->GetRulingFaction(false) == player.faction) -
         (oppositeCorner(*opposite)->GetRulingFaction(false) == player.faction);
}

double valueAgainst(const KavonPlayerEntity& other, const KavonBoardNode& node, const AIProfile& profile) {
  const Suits dominance = dominanceOf(other);
  if (dominance != Suits::Invalid)
    return countsFor(dominance, node) && stepsTo(dominance, other, node) < 2 ? valuable : 0;
  const bool isTempted = mightTurnToDominance(other) &&
                         (stepsTo(Suits::Bird, other, node) <= 0 || stepsTo(Suit(node), other, node) <= 0) &&
                         &other != &profile.PlayerInTheLead();
  return isTempted ? possible : 0;
}

double valueInScenario(const KavonBoardNode& node) {
  const KavonMatchInitData& settings = *node.match.matchInitData;
  const auto scores = [&](const Entity* piece) {
    return std::ranges::count(*settings.scoreForBuildings, BuildingType(*piece), &ScoreForBuilding::buildingType) > 0;
  };
  const double value =
      !settings.scoreForBuildings->empty() && std::ranges::any_of(node.Children(), scores) ? valuable : 0;
  const auto special = std::ranges::find(*settings.specialClearings, node.Index(), &SpecialClearing::clearingIndex);
  return special == settings.specialClearings->end() ? value : std::max(value, special->weight);
}

bool holdsDominance(const Entity& area, Suits suit) {
  return std::ranges::any_of(area.Children(), [&](const Entity* card) {
    return Suit(*card) == suit && HasCardTrait(*card, CardTrait::DominanceCard);
  });
}

// Returns whether a rival may secretly plan to win by a dominance card that requires nodes like this one. The player
// suspects this if such a card was face up earlier, and another player may have taken it since then.
bool isSuspected(const KavonBoardNode& node, const KavonPlayerEntity& player) {
  const auto remembered = player.GetAttributeValue(KavonAttributes::RememberedDominanceCards);
  const auto mayBeHeld = [&](Suits suit) {
    return countsFor(suit, node) && suit != dominanceOf(player) && !holdsDominance(*player.hand, suit) &&
           !holdsDominance(*player.match.playmat->dominanceArea, suit);
  };
  const auto mayUseIt = [&](const KavonPlayerEntity* other) {
    return other != &player && mightTurnToDominance(*other) && !FactionUtils::IsTickwellFaction(other->faction) &&
           !Spares(player, *other);
  };
  return remembered && std::ranges::any_of(*remembered, mayBeHeld) &&
         std::ranges::any_of(player.match.players, mayUseIt);
}

int search(KavonBoardNode& node, int depth, const std::function<bool(KavonBoardNode&)>& condition,
           std::vector<KavonBoardNode*>& visited) {
  visited.push_back(&node);
  if (condition(node)) return depth;
  int closest = -1;
  for (KavonBoardNode* neighbor : node.Neighbors()) {
    if (std::ranges::count(visited, neighbor)) continue;
    const int found = search(*neighbor, depth + 1, condition, visited);
    if (found >= 0 && (closest < 0 || found < closest)) closest = found;
  }
  return closest;
}

}  // namespace

// ---- Dominance

bool AIProfile::CloseForDominance(Factions faction) const {
  const KavonPlayerEntity* other = kavonMatch.GetPlayerForFaction(faction);
  if (!other || FactionUtils::IsTickwellFaction(faction)) return false;
  const Suits dominance = dominanceOf(*other);
  return ruledFor(dominance, *other) + 1 >= (dominance == Suits::Bird ? cornersToDominate : clearingsToDominate);
}

bool AIProfile::SomeClearingsMatter() const {
  const KavonMatchInitData& settings = *kavonMatch.matchInitData;
  return !settings.scoreForBuildings->empty() || !settings.specialClearings->empty() ||
         std::ranges::any_of(kavonMatch.players,
                             [](const KavonPlayerEntity* other) { return dominanceOf(*other) != Suits::Invalid; });
}

double AIProfile::ValuableClearingToMoveToScalar(const KavonBoardNode& destination) const {
  double value = valueInScenario(destination);
  if (countsFor(dominanceOf(player), destination)) value = std::max(value, valuable);
  if (value < suspected && isSuspected(destination, player)) value = suspected;
  for (const KavonPlayerEntity* other : kavonMatch.players) {
    if (other != &player && value < valuable) value = std::max(value, valueAgainst(*other, destination, *this));
  }
  return value;
}

int AIProfile::ValuableMoveTargetForDominanceBuff(KavonBoardNode& source) const {
  double best = 0;
  for (const KavonBoardNode* node : AsEntities<KavonBoardNode>(player.GetNodesToMoveTo(source, 0), kavonMatch)) {
    if (node->IsClearing()) best = std::max(best, ValuableClearingToMoveToScalar(*node));
  }
  return RoundToInt(10 * best) - RoundToInt(25 * ValuableClearingToMoveToScalar(source));
}

// ---- Who leads

int AIProfile::ProgressTowardsVictory() {
  auto* automated = dynamic_cast<VornboticPlayer*>(&player);
  if (!automated) return VictoryPoints(player) + FactionSpecificProgressTowardsVictory();
  const int strength = static_cast<int>(automated->GetDifficulty()) + static_cast<int>(automated->traits.size());
  return VictoryPoints(player) + 4 * strength;
}

std::vector<PlayerProgress> AIProfile::PlayerScoresInOrder() const {
  std::vector<PlayerProgress> standings;
  for (KavonPlayerEntity* other : kavonMatch.players) {
    if (other->faction != Factions::Invalid) standings.push_back({other, other->aiProfile->ProgressTowardsVictory()});
  }
  std::ranges::stable_sort(standings, std::greater(), &PlayerProgress::progress);
  return standings;
}

KavonPlayerEntity& AIProfile::PlayerInTheLead() const { return *PlayerScoresInOrder().at(0).player; }

int ClosestLocationWith(KavonBoardNode& start, const std::function<bool(KavonBoardNode&)>& condition) {
  std::vector<KavonBoardNode*> visited;
  return search(start, 0, condition, visited);
}

}  // namespace ai
