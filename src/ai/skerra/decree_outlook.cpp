#include "ai/skerra/decree_outlook.h"

#include <algorithm>
#include <functional>

#include "foundation/util/sequences.h"
#include "game/board/kavon_board.h"
#include "game/board/piece_counts.h"
#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/partners.h"
#include "game/match/kavon_match.h"
#include "game/setup/faction_utils.h"

namespace ai {
namespace {

template <class T>
Cards fitting(Cards cards, const std::vector<T*>& places) {
  const SuitCounts suits = CountPlaces(places);
  std::erase_if(cards, [&](Entity* card) { return Suit(*card) != Suits::Bird && !suits.contains(Suit(*card)); });
  return cards;
}

// Returns the StartClearings() that have the suit of one of the cards. A bird card adds none.
Clearings startsOfSuits(SkerraDynastiesPlayer& player, const Cards& moveCards) {
  const SuitCounts suits = CountCards(moveCards);
  Clearings starts = StartClearings(player);
  std::erase_if(starts, [&](KavonBoardNode* start) { return !suits.contains(Suit(*start)); });
  return starts;
}

Clearings destinationsFrom(SkerraDynastiesPlayer& player, KavonBoardNode& start) {
  return AsEntities<KavonBoardNode>(player.GetNodesToMoveTo(start, 0), player.match);
}

// Returns the clearings that a move with one of the cards could reach, each once. Bird cards don't count.
Clearings destinationsWith(SkerraDynastiesPlayer& player, const Cards& moveCards) {
  Clearings destinations;
  for (KavonBoardNode* start : startsOfSuits(player, moveCards)) {
    std::ranges::copy(destinationsFrom(player, *start), std::back_inserter(destinations));
  }
  return DistinctBy(destinations, std::identity());
}

// Counts the clearings of each suit that the unresolved move cards could reach, if the condition holds for them.
SuitCounts countReachable(SkerraDynastiesPlayer& player, const std::function<bool(KavonBoardNode*)>& condition) {
  Clearings reachable = destinationsWith(player, player.GetAvailableCardsFromDecree(DecreeTypes::Move));
  std::erase_if(reachable, std::not_fn(condition));
  return CountPlaces(reachable);
}

SuitCounts demands(SkerraDynastiesPlayer& player, DecreeTypes column, const Cards& additional) {
  Cards cards = player.GetAvailableCardsFromDecree(column);
  cards.insert(cards.end(), additional.begin(), additional.end());
  return CountCards(cards);
}

int moveCount(const SkerraDynastiesPlayer& player) { return static_cast<int>(player.moveDecree->Children().size()); }

}  // namespace

SuitCounts CountCards(const Cards& cards) {
  SuitCounts counts;
  for (const Entity* card : cards) ++counts[Suit(*card)];
  return counts;
}

int PlacesFor(Suits card, const SuitCounts& places) {
  if (card != Suits::Bird) return places.GetOrElse(card, 0);
  int all = 0;
  for (const auto& [suit, count] : places) all += count;
  return all;
}

// ---- Cards for a column

Cards CanRecruitWith(SkerraDynastiesPlayer& player, const Cards& cards) {
  if (player.GetNumberToRecruit() >= std::ssize(player.warriorArea->Children())) return {};
  Clearings roosts = player.GetControlledNodes(/*includeMercenaries=*/true);
  std::erase_if(roosts, [](KavonBoardNode* clearing) { return !RoostIn(*clearing); });
  return fitting(cards, roosts);
}

Cards CanMoveWith(SkerraDynastiesPlayer& player, const Cards& cards) { return fitting(cards, StartClearings(player)); }

Cards CanMoveToMoveWith(SkerraDynastiesPlayer& player, const Cards& cards) {
  const Cards& moveCards = player.moveDecree->Children();
  const Clearings starts =
      CountCards(moveCards).contains(Suits::Bird) ? StartClearings(player) : startsOfSuits(player, moveCards);
  Clearings next;
  for (KavonBoardNode* start : starts) {
    std::ranges::copy_if(player.GetConnectedNeighborsFrom(*start), std::back_inserter(next),
                         [&](KavonBoardNode* neighbor) { return std::ranges::count(starts, neighbor) == 0; });
  }
  return fitting(cards, next);
}

Cards CanBattleWith(SkerraDynastiesPlayer& player, const Cards& cards) {
  const Clearings destinations = destinationsWith(player, player.moveDecree->Children());
  const auto reached = destinations | std::views::take(moveCount(player));
  return fitting(cards, RivalsToBattle(player, {reached.begin(), reached.end()}));
}

Cards CanBuildWith(SkerraDynastiesPlayer& player, const Cards& cards) {
  Clearings conquests;
  for (KavonBoardNode* start : startsOfSuits(player, player.moveDecree->Children())) {
    const int warriors = PlayerWarriors(*start, player);
    std::ranges::copy_if(destinationsFrom(player, *start), std::back_inserter(conquests),
                         [&](KavonBoardNode* destination) { return WouldRule(player, *destination, warriors); });
  }
  return fitting(cards, player.GetPossibleBuildNodes(conquests));
}

// ---- Whole columns

// Checks for each suit whether there are enough battles. In a clearing where the player can fight already, each enemy
// faction counts as one battle. A clearing that a move has to reach first counts as one battle, however many enemies
// are there.
bool HasMovesToSatisfyBattle(SkerraDynastiesPlayer& player, const Cards& additional) {
  const SuitCounts atHand = CountPlaces(RivalsToBattle(player));
  const SuitCounts reachable =
      countReachable(player, [&](KavonBoardNode* clearing) { return AllEnemyPieces(*clearing, player) > 0; });
  return std::ranges::all_of(demands(player, DecreeTypes::Battle, additional), [&](const auto& demand) {
    const auto& [suit, cards] = demand;
    return PlacesFor(suit, atHand) + std::min(moveCount(player), PlacesFor(suit, reachable)) >= cards;
  });
}

// Each build card needs a building site of its own, which must have the card's suit. Bird cards can use any site that
// is left over, but only sites with the suit of some other card are counted. So if there are only bird cards, the
// result is false.
bool HasMovesToSatisfyBuild(SkerraDynastiesPlayer& player, const Cards& additional) {
  const std::vector<Entity*> sites = player.GetPossibleBuildNodes();
  const SuitCounts atHand = CountPlaces(sites);
  const SuitCounts reachable = countReachable(player, [&](KavonBoardNode* clearing) {
    return !RoostIn(*clearing) && std::ranges::count(sites, clearing) == 0;
  });
  int birds = 0;
  for (const auto& [suit, cards] : demands(player, DecreeTypes::Build, additional)) {
    if (suit == Suits::Bird) {
      birds += cards;
      continue;
    }
    const int surplus = PlacesFor(suit, atHand) + std::min(moveCount(player), PlacesFor(suit, reachable)) - cards;
    if (surplus < 0) return false;
    birds -= surplus;
  }
  return birds < 1;
}

std::vector<Suits> LackingBuildSuits(SkerraDynastiesPlayer& player) {
  std::vector<Suits> lacking;
  for (const Entity* card : player.GetAvailableCardsFromDecree(DecreeTypes::Build)) lacking.push_back(Suit(*card));
  for (const Entity* site : player.GetPossibleBuildNodes()) {
    auto served = std::ranges::find(lacking, Suit(*site));
    if (served == lacking.end()) served = std::ranges::find(lacking, Suits::Bird);
    if (served != lacking.end()) lacking.erase(served);
  }
  return lacking;
}

bool IsWantedForBuild(const std::vector<Suits>& lacking, const Entity& clearing) {
  return std::ranges::any_of(lacking, [&](Suits card) { return FitsSuit(card, Suit(clearing)); });
}

bool WouldBattlePartners(const SkerraDynastiesPlayer& player) {
  const auto isPartner = [&](const KavonPlayerEntity* other) { return Spares(player, *other); };
  const auto hasArmy = [&](const KavonPlayerEntity* other) {
    return other != &player && !isPartner(other) && FactionUtils::KindOf(other->faction) != Factions::Wendrik;
  };
  const auto& players = player.match.players;
  return std::ranges::any_of(players, isPartner) && std::ranges::none_of(players, hasArmy);
}

// ---- The board

std::vector<Entity*> RivalsToBattle(SkerraDynastiesPlayer& player, const std::vector<Entity*>& extraNodes) {
  std::vector<Entity*> targets = player.GetTargetsToBattle(extraNodes);
  std::erase_if(targets, [&](const Entity* target) { return Spares(player, Faction(*target)); });
  return targets;
}

Clearings StartClearings(SkerraDynastiesPlayer& player) {
  Clearings starts;
  for (const Entity* warrior : player.GetNodeToMoveFromWarriors()) {
    auto* clearing = static_cast<KavonBoardNode*>(warrior->Parent());
    // The warriors are grouped by clearing.
    if (starts.empty() || starts.back() != clearing) starts.push_back(clearing);
  }
  return starts;
}

bool HasRoomForRoost(const SkerraDynastiesPlayer& player, const KavonBoardNode& clearing, Suits card) {
  return FitsSuit(card, Suit(clearing)) && !RoostIn(clearing) && player.match.playmat->CanBuildAt(clearing, player);
}

bool WouldRule(const SkerraDynastiesPlayer& player, KavonBoardNode& clearing, int moreWarriors) {
  return clearing.GetRulingFaction(/*includeMercenaries=*/true, {{player.faction, moreWarriors}}) == player.faction;
}

}  // namespace ai
