#include <algorithm>
#include <array>
#include <cmath>

#include "ai/skerra/skerra_ai_profile.h"
#include "foundation/util/shuffle.h"
#include "game/board/kavon_board.h"
#include "game/cards/suits.h"
#include "game/records/playmat_records.h"

// Chooses the destination of a move, and how many warriors go there. The decree has several columns of cards, and each
// card must be resolved in a clearing that suits it. If there are too few such clearings for a column, the player
// prefers destinations that would add one.
namespace ai {
namespace {

// Returns weights for the candidates that would help to resolve the cards of `column`. `placesFor(suit)` returns how
// many cards of a suit can be resolved already. If the column has more unresolved cards of this suit, each candidate
// where such a card can be used gets the weight `score(candidate, suit)`, or none if that is nullopt. The weights for
// several suits are added up.
template <class Places, class Score>
OrderedMap<Entity*, int> weighShortSuits(SkerraDynastiesAIProfile& profile, DecreeTypes column, std::string_view aim,
                                         const Clearings& candidates, Places placesFor, Score score) {
  OrderedMap<Entity*, int> weights;
  for (const auto& [suit, cards] : CountCards(profile.player.GetAvailableCardsFromDecree(column))) {
    if (placesFor(suit) >= cards) continue;
    profile.AILog("Choosing move destination but we need to move to {} {} we are short in {}", aim, suit, cards);
    for (KavonBoardNode* candidate : candidates) {
      if (!FitsSuit(suit, Suit(*candidate))) continue;
      if (const std::optional<int> weight = score(*candidate, suit)) weights[candidate] += *weight;
    }
  }
  return weights;
}

// Returns whether an enemy has buildings or tokens in the clearing, and an attack with this many warriors would
// probably deal more hits than it takes.
bool isWorthARaid(const KavonBoardNode& clearing, int warriors, Factions own) {
  return std::ranges::any_of(clearing.Children(), [&](const Entity* piece) {
    const Factions enemy = Faction(*piece);
    if (enemy == own || enemy == Factions::Invalid) return false;
    const auto [dealt, taken] = ExpectedHits(warriors, EnemyWarriors(clearing, enemy), enemy);
    const Decimal margin = dealt - taken - Decimal(0.5);
    const int tokens = EnemyTokens(clearing, enemy);
    return tokens > 0 && margin > 0 && RoundToInt(margin + tokens - (clearing.HasSympathy() ? 2 : 0)) > 0;
  });
}

// A large group of warriors prefers a clearing that is worth a raid. Otherwise, the emptiest clearing is best.
int destinationScore(const SkerraDynastiesPlayer& player, const KavonBoardNode& origin, const KavonBoardNode& to) {
  const int warriors = PlayerWarriors(origin, player);
  if (warriors > 3 && isWorthARaid(to, warriors, player.faction)) return to.HasSympathy() ? 0 : 1;
  return -(to.HasSympathy() ? 5 : 0) - AllEnemyPieces(to, player) - PlayerWarriors(to, player);
}

// Returns the fewest warriors that would win the rule of the clearing, or nullopt if even `most` are too few.
std::optional<int> warriorsToRule(const SkerraDynastiesPlayer& player, KavonBoardNode& clearing, int most) {
  for (int warriors = 1; warriors <= most; ++warriors) {
    if (WouldRule(player, clearing, warriors)) return warriors;
  }
  return std::nullopt;
}

// Returns how many warriors should stay at a roost in addition to `garrison`: from 0 to 2, depending on the number of
// strong enemies. A strong enemy rules the clearing of the roost or one next to it, and has at least `garrison`
// warriors there.
int extraGuards(const SkerraDynastiesPlayer& player, KavonBoardNode& roost, int garrison) {
  Clearings around = roost.Neighbors();
  around.push_back(&roost);
  const auto threats = std::ranges::count_if(around, [&](KavonBoardNode* clearing) {
    const Factions ruler = clearing->GetRulingFaction();
    return ruler != player.faction && ruler != Factions::Invalid && EnemyWarriors(*clearing, ruler) >= garrison;
  });
  return threats == 0 ? 0 : threats < 3 ? 1 : 2;
}

}  // namespace

// Returns nullptr if there is no candidate.
KavonBoardNode* SkerraDynastiesAIProfile::destinationOfMove(const Clearings& candidates) {
  if (candidates.empty()) return nullptr;
  KavonBoardNode& origin = *kavonMatch.GetMoveInfo()->GetNode(kavonMatch);
  const std::array<std::pair<std::string_view, Weights>, 3> needs = {{
      {"Move", moveToMoveWeights(candidates, origin)},
      {"Battle", moveToBattleWeights(candidates, origin)},
      {"Build", moveToBuildWeights(candidates, origin)},
  }};
  Clearings shuffled = candidates;
  Shuffle(shuffled);

  if (std::ranges::all_of(needs, [](const auto& need) { return need.second.empty(); })) {
    std::ranges::stable_sort(shuffled, std::greater(),
                             [&](KavonBoardNode* to) { return destinationScore(player, origin, *to); });
    for (const KavonBoardNode* to : shuffled)
      AILog("Selecting destination in safe move for {}: to node: {}", origin, *to);
    return shuffled.front();
  }

  for (const auto& [column, weights] : needs) {
    for (const auto& [to, weight] : weights) AILog("{}Map: {}, {}", column, *to, weight);
  }
  // A destination that helps to resolve the move cards is better than any that doesn't. If both or neither do, the
  // battle cards decide, and then the build cards. The weights only decide between destinations that help with the same
  // cards.
  return std::ranges::max(shuffled, {}, [&](KavonBoardNode* to) {
    int served = 0;
    std::vector<int> found;
    for (const auto& [column, weights] : needs) {
      const int* weight = weights.Find(to);
      served = 2 * served + (weight != nullptr);
      if (weight) found.push_back(*weight);
    }
    double squares = 0;
    for (int weight : found) squares += weight * weight;
    return std::pair(served, found.size() == 1 ? found.front() : RoundToInt(std::sqrt(squares)));
  });
}

auto SkerraDynastiesAIProfile::moveToMoveWeights(const Clearings& candidates, const KavonBoardNode& origin) -> Weights {
  const SuitCounts starts = CountPlaces(StartClearings(player));
  // For cards of its suit, the origin isn't counted as a start, because this move may leave it empty.
  const auto places = [&](Suits suit) { return PlacesFor(suit, starts) - (suit == Suit(origin) ? 1 : 0); };
  return weighShortSuits(*this, DecreeTypes::Move, "a move node", candidates, places, [&](KavonBoardNode& to, Suits) {
    const int outrage = to.HasSympathy() ? 10 + OutragePenalty(to, Factions::FenlowAlliance) : 0;
    return ValuableMoveTargetForDominanceBuff(to) + (RoostIn(to) ? 0 : 5) - outrage - PlayerWarriors(to, player);
  });
}

auto SkerraDynastiesAIProfile::moveToBattleWeights(const Clearings& candidates, const KavonBoardNode& origin)
    -> Weights {
  const SuitCounts targets = CountPlaces(RivalsToBattle(player));
  const auto places = [&](Suits suit) { return PlacesFor(suit, targets); };
  const auto score = [&](KavonBoardNode& to, Suits) -> std::optional<int> {
    if (AllEnemyPieces(to, player) == 0) return std::nullopt;
    return RoundToInt(25 * ValuableClearingToMoveToScalar(to)) + destinationScore(player, origin, to);
  };
  return weighShortSuits(*this, DecreeTypes::Battle, "a battle", candidates, places, score);
}

auto SkerraDynastiesAIProfile::moveToBuildWeights(const Clearings& candidates, KavonBoardNode& origin) -> Weights {
  const SuitCounts sites = CountPlaces(player.GetPossibleBuildNodes());
  const auto places = [&](Suits suit) { return PlacesFor(suit, sites); };
  const auto score = [&](KavonBoardNode& to, Suits card) -> std::optional<int> {
    if (RoostIn(to)) return std::nullopt;
    // If the origin is a building site itself, enough warriors stay to hold it.
    const bool isSite = HasRoomForRoost(player, origin, card) && WouldRule(player, origin);
    const int arriving = PlayerWarriors(origin, player) - (isSite ? HighestEnemyWarrior(origin, player).count : 1);
    const int base = HasRoomForRoost(player, to) && WouldRule(player, to, arriving) ? 50 : 10;
    return base - (to.HasSympathy() ? 5 : 0) - ValuableMoveTargetForDominanceBuff(to) - AllEnemyPieces(to, player);
  };
  return weighShortSuits(*this, DecreeTypes::Build, "build", candidates, places, score);
}

// If the player already rules the destination, only one warrior moves. Otherwise, about half of the warriors move. More
// of them move if recruits will replace them, or if winning a building site takes more.
int SkerraDynastiesAIProfile::numberToMove(int amount) {
  const auto move = kavonMatch.GetMoveInfo();
  KavonBoardNode& source = *move->GetNode(kavonMatch);
  KavonBoardNode& destination = *move->GetDestination(kavonMatch);
  const auto ofSourceSuit = [&](const Cards& cards) { return CountCards(cards).GetOrElse(Suit(source), 0); };

  const std::vector<Suits> lacking = LackingBuildSuits(player);
  const bool canMeetBuild = HasRoomForRoost(player, destination) && IsWantedForBuild(lacking, destination);
  const std::optional<int> needed = canMeetBuild ? warriorsToRule(player, destination, amount) : std::nullopt;

  int leave = std::min(amount / 2, amount - needed.value_or(0)) - ofSourceSuit(player.recruitDecree->Children()) / 2;
  if (!needed) {
    const int laterMoves = ofSourceSuit(player.GetAvailableCardsFromDecree(DecreeTypes::Move)) - 1;
    leave = std::min(amount, std::max({1, leave, laterMoves}));
    if (RoostIn(source)) leave += extraGuards(player, source, leave);
    if (IsWantedForBuild(lacking, source) && std::ranges::count(player.GetPossibleBuildNodes(), &source)) {
      leave = std::max(leave, HighestEnemyWarrior(source, player).count);
    }
  }
  const int number = WouldRule(player, destination) ? 1 : std::min(amount, std::max(amount - leave, 1));
  AILog("Move: {} -> {} | Number to Move: {} | Needed? {} | Leave: {} | Lack Build: {} | Can Meet Build? {}", source,
        destination, number, needed ? TextOf(needed) : "None", leave, JoinString(lacking, ","),
        canMeetBuild ? "Yes" : "No");
  return number;
}

}  // namespace ai
