#include <algorithm>

#include "ai/skerra/skerra_ai_profile.h"
#include "foundation/messages/selection_answers.h"
#include "game/board/kavon_board.h"
#include "game/cards/suits.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/partners.h"
#include "game/factions/pieces.h"

// Chooses where the next card of the decree is resolved.
namespace ai {
namespace {

template <class Condition>
int countOf(const Clearings& clearings, Condition condition) {
  return static_cast<int>(std::ranges::count_if(clearings, [&](KavonBoardNode* one) { return condition(*one); }));
}

// A suit with more cards in a column of the decree than places where they can be resolved.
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

// Returns how many move cards couldn't be used after the warriors have left `source`. Each card has to move warriors
// out of a clearing of its own, which must have the card's suit. Bird cards always count as unusable, which makes no
// difference when several sources are compared. Subtracts 1 if the warriors could go to a clearing with the suit of an
// unusable card, because this card could then be used there.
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

// Returns how many neighboring clearings the warriors in `source` could conquer to build there with a card of this
// suit. If `source` is a building site itself, enough warriors stay to hold it.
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
  // The question also offers cards and abilities. Only plays on the board are considered.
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

  // Bird cards are kept for last, because they fit anywhere.
  const Cards cards = AsEntities(TargetsOf(question.targetMap.at(play).front().get()), kavonMatch);
  const Entity* card = std::ranges::min(cards, {}, [](Entity* one) { return Suit(*one) == Suits::Bird; });
  AnswerSource(question, play, {Make<EntityListTargetResponse>(std::vector{card->entityID})});
}

// Returns a weight for each clearing where the player can recruit. The lowest weight is best. A clearing gets a low
// weight if it has few warriors, and many neighbors that the player doesn't rule. The weight is much lower still if the
// clearing has no warriors and a move card has its suit, because the move needs warriors there.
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

// Prefers moves that make it possible to resolve more cards of the decree. If all cards can be resolved already, the
// largest group of warriors spreads out.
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

// If a build card has no building site yet, the player prefers battles that could win a site for this card, and ignores
// all other reasons for a battle.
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

  // Avoids a battle that would probably cost all warriors, and with them the only building site, or a roost whose
  // points win the game this turn.
  const int own = PlayerWarriors(clearing, player);
  const Decimal survivors = own - ExpectedHits(own, EnemyWarriors(clearing, enemy), enemy).defender;
  const bool isOnlySite = sites.size() == 1 && sites.front() == &clearing;
  if (survivors <= Decimal(0.75) && (isOnlySite || (RoostIn(clearing) && expectToWinAtEndOfTurn()))) return lastResort;

  return BattleScore(clearing, enemy) + (PlayerInTheLead().faction == enemy ? 5 : 0);
}

}  // namespace ai
