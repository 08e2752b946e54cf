#include <algorithm>

#include "ai/skerra/skerra_ai_profile.h"
#include "foundation/messages/selection_answers.h"
#include "game/board/kavon_board.h"
#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/partners.h"
#include "game/factions/pieces.h"

// Where the next card of a column is resolved.
namespace ai {
namespace {

template <class Condition>
int countOf(const Clearings& clearings, Condition condition) {
  return static_cast<int>(std::ranges::count_if(clearings, [&](KavonBoardNode* one) { return condition(*one); }));
}

// The suits of a column that have more cards than places.
struct Shortfall {
  Suits suit;
  int have;
  int need;
};
template <class T>
std::vector<Shortfall> shortfalls(const Entity& column, const std::vector<T*>& places) {
  const SuitCounts counted = CountPlaces(places);
  std::vector<Shortfall> found;
  for (const auto& [suit, need] : CountCards(column.Children())) {
    if (const int have = PlacesFor(suit, counted); have < need) found.push_back({suit, have, need});
  }
  return found;
}

// How many move cards would have no clearing to start from, once the warriors have left this one. The move itself may
// lead to one. Birds count as if no clearing fitted them.
int moveShortage(SkerraDynastiesPlayer& player, KavonBoardNode& source, SuitCounts starts) {
  SuitCounts cards = CountCards(player.moveDecree->Children());
  --cards[Suit(source)];
  --starts[Suit(source)];
  const SuitCounts destinations = CountPlaces(player.GetConnectedNeighborsFrom(source));
  int shortage = 0;
  bool isEased = false;
  for (const auto& [suit, count] : cards) {
    const int missing = std::max(0, count - starts.GetOrElse(suit, 0));
    shortage += missing;
    isEased |= missing > 0 && destinations.contains(suit);
  }
  return shortage - isEased;
}

int piecesOfStrongestOther(const Entity& clearing, Factions own) {
  OrderedMap<Factions, int> pieces;
  int most = 0;
  for (const Entity* piece : clearing.Children()) {
    const Factions faction = Faction(*piece);
    if (faction != own && faction != Factions::Invalid) most = std::max(most, ++pieces[faction]);
  }
  return most;
}

// How many neighbours the warriors there could take for a build card of that suit, without giving up a site.
int sitesToTake(SkerraDynastiesPlayer& player, KavonBoardNode& source, Suits card) {
  int warriors = PlayerWarriors(source, player);
  if (HasRoomForRoost(player, source, card) && WouldRule(player, source)) {
    warriors -= HighestEnemyWarrior(source, player).count;
  }
  return countOf(player.GetConnectedNeighborsFrom(source), [&](KavonBoardNode& neighbor) {
    return HasRoomForRoost(player, neighbor, card) && warriors >= piecesOfStrongestOther(neighbor, player.faction);
  });
}

}  // namespace

void SkerraDynastiesAIProfile::resolve(const Question& question, DecreeTypes column) {
  // Cards and abilities are on offer as well.
  std::vector<Entity*> plays;
  for (const auto& [id, steps] : question.targetMap) {
    Entity* offered = kavonMatch.entities.at(id);
    const Entity* place = PieceType(*offered) == PieceTypes::Invalid ? offered : offered->Parent();
    if (place->Parent() == kavonPlaymat.board) plays.push_back(offered);
  }

  Weights weights;
  if (column == DecreeTypes::Recruit) {
    weights = recruitWeights(plays);
  } else if (column == DecreeTypes::Move) {
    weights = moveWeights(plays);
  } else if (column == DecreeTypes::Battle) {
    weights = battleWeights(plays);
  } else {
    for (Entity* site : plays) weights[site] = FriendlyClearingValue(*site);
  }
  const Order order = column == DecreeTypes::Recruit ? Order::LowestFirst : Order::HighestFirst;
  const EntityID play = Ranked({weights.begin(), weights.end()}, order).at(0).first->entityID;

  // Birds are kept for last: they fit anywhere.
  const Cards cards = AsEntities(TargetsOf(question.targetMap.at(play).front().get()), kavonMatch);
  const Entity* card = std::ranges::min(cards, {}, [](Entity* one) { return Suit(*one) == Suits::Bird; });
  AnswerSource(question, play, {Make<EntityListTargetResponse>(std::vector{card->entityID})});
}

// The lowest wins: a weak roost at the border, or an empty one from which a move has to start.
auto SkerraDynastiesAIProfile::recruitWeights(const std::vector<Entity*>& clearings) -> Weights {
  const SuitCounts moves = CountCards(player.moveDecree->Children());
  Weights weights;
  for (Entity* clearing : clearings) {
    const int own = PlayerWarriors(*clearing, player);
    const int foreign = countOf(dynamic_cast<KavonBoardNode&>(*clearing).Neighbors(),
                                [&](KavonBoardNode& neighbor) { return !WouldRule(player, neighbor); });
    weights[clearing] = own - 10 * foreign - (own == 0 && moves.contains(Suit(*clearing)) ? 60 : 0);
  }
  return weights;
}

// What the decree lacks comes first. When it lacks nothing, the biggest stack spreads out.
auto SkerraDynastiesAIProfile::moveWeights(const std::vector<Entity*>& warriors) -> Weights {
  // All warriors of a clearing weigh the same.
  OrderedMap<KavonBoardNode*, int> sources;
  for (const Entity* warrior : warriors) sources[&ClearingOf(*warrior)] = 0;
  bool isClear = true;
  const auto add = [&](auto weight) {
    for (auto& [source, sum] : sources) sum += weight(*source);
    isClear = false;
  };

  const Clearings starts = StartClearings(player);
  const auto shortage = [&, counted = CountPlaces(starts)](KavonBoardNode& source) {
    return moveShortage(player, source, counted);
  };
  if (!shortfalls(*player.moveDecree, starts).empty()) add([&](KavonBoardNode& source) { return -shortage(source); });

  for (const auto& [suit, have, need] : shortfalls(*player.battleDecree, RivalsToBattle(player))) {
    AILog("Move Check failure in Battle: {} we have {} but we need {}", suit, have, need);
    const auto hasFight = [&](KavonBoardNode& to) {
      return FitsSuit(suit, Suit(to)) && AllEnemyPieces(to, player) > 0;
    };
    add([&](KavonBoardNode& source) {
      return countOf(player.GetConnectedNeighborsFrom(source), hasFight) + ValuableMoveTargetForDominanceBuff(source);
    });
  }
  for (const auto& [suit, have, need] : shortfalls(*player.buildDecree, player.GetPossibleBuildNodes())) {
    AILog("Move Check failure in Build: {} we have {} but we need {}", suit, have, need);
    add([&](KavonBoardNode& source) {
      return sitesToTake(player, source, suit) + ValuableMoveTargetForDominanceBuff(source);
    });
  }
  if (isClear) {
    AILog("Move Check in the clear with build and battle. Moving to a non skerra spot.");
    const auto isNew = [&](KavonBoardNode& to) { return to.IsClearing() && PlayerPieces(to, player) == 0; };
    add([&](KavonBoardNode& source) {
      return PlayerWarriors(source, player) + countOf(player.GetConnectedNeighborsFrom(source), isNew) +
             ValuableMoveTargetForDominanceBuff(source) - shortage(source);
    });
  }

  Weights weights;
  for (Entity* warrior : warriors) {
    KavonBoardNode& source = ClearingOf(*warrior);
    weights[warrior] = sources.at(&source);
    AILog("WeightMap move value with {} with a value of {}", source, weights[warrior]);
  }
  return weights;
}

// As long as the build column lacks a site, all that counts is to win one.
auto SkerraDynastiesAIProfile::battleWeights(const std::vector<Entity*>& targets) -> Weights {
  const std::vector<Entity*> sites = player.GetPossibleBuildNodes();
  Weights weights;
  for (const auto& [suit, have, need] : shortfalls(*player.buildDecree, sites)) {
    AILog("Battle Check failure in Build: {} we have {}", suit, have);
    for (Entity* target : targets) {
      KavonBoardNode& clearing = ClearingOf(*target);
      weights[target] += !RoostIn(clearing) && FitsSuit(suit, Suit(clearing)) && !WouldRule(player, clearing);
    }
  }
  for (const auto& [target, weight] : weights) {
    AILog("WeightMap battle value with {} with a value of {}", ClearingOf(*target), weight);
  }
  if (weights.empty()) {
    for (Entity* target : targets) weights[target] = battleWeight(*target, sites);
  }
  return weights;
}

int SkerraDynastiesAIProfile::battleWeight(const Entity& target, const std::vector<Entity*>& sites) {
  constexpr int lastResort = -1;
  const KavonBoardNode& clearing = ClearingOf(target);
  const Factions enemy = Faction(target);
  if (Spares(player, enemy)) return lastResort;

  // Being wiped out there would cost the only site, or a roost whose points win the game tonight.
  const int own = PlayerWarriors(clearing, player);
  const Decimal survivors = own - ExpectedHits(own, EnemyWarriors(clearing, enemy), enemy).defender;
  const bool isOnlySite = sites.size() == 1 && sites.front() == &clearing;
  if (survivors <= Decimal(0.75) && (isOnlySite || (RoostIn(clearing) && expectToWinAtEndOfTurn()))) return lastResort;

  return BattleScore(clearing, enemy) + (PlayerInTheLead().faction == enemy ? 5 : 0);
}

}  // namespace ai
