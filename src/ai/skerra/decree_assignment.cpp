#include <algorithm>

#include "ai/skerra/skerra_ai_profile.h"
#include "foundation/util/shuffle.h"
#include "game/cards/suits.h"
#include "game/content/archetype_ids.h"
#include "game/factions/skerra/skerra_prompts.h"

// Chooses which card of the hand is added to which column of the decree.
namespace ai {
namespace {

using enum DecreeTypes;

// Cards of at least this value are rather kept for crafting.
constexpr int valuableCard = 75;
// A second card is only added if it has at least this score, and if the decree has at most `shortDecree` cards.
constexpr int scoreOfSecondCard = 2;
constexpr std::size_t shortDecree = 4;

int length(const SkerraDynastiesPlayer& player, DecreeTypes column) {
  return static_cast<int>(player.DecreePileForDecreeType(column)->Children().size());
}

// Returns how much a column of the decree demands each turn. If the leader is the Rallier, each recruit card takes two
// warriors, so it counts twice.
int load(const SkerraDynastiesPlayer& player, DecreeTypes column) {
  return length(player, column) * (column == Recruit ? player.GetNumberToRecruit() : 1);
}

// A card of little value gets a point in any column, and any card but a bird card gets one in the recruit column. The
// first empty column of move, build and battle gets a bonus. If that is build or battle, only a bird card gets the
// bonus.
int baseScore(const SkerraDynastiesPlayer& player, DecreeTypes column, bool isCheap, bool isBird) {
  if (column == Recruit) return isCheap + !isBird;
  const auto isEmpty = [&](DecreeTypes other) { return length(player, other) == 0; };
  const DecreeTypes wanting = isEmpty(Move) ? Move : isEmpty(Build) ? Build : isEmpty(Battle) ? Battle : Invalid;
  if (column != wanting) return isCheap;
  return isCheap + (column == Move ? 2 : 3 * isBird);
}

}  // namespace

auto SkerraDynastiesAIProfile::decreeAssignment(const Question& question, bool atRandom) -> std::optional<Assignment> {
  expectToTurmoilThisTurn = false;
  Cards cards;
  for (const auto& [card, steps] : question.targetMap) {
    if (!steps.empty() && steps.front()->overrideKind == SkerraPrompts::AddToColumnKind) {
      cards.push_back(kavonMatch.entities.at(card));
    }
  }
  const bool avoids = !question.forced && Chance(Constants().SkerraChanceToAvoidSecondDecreeAssignment);
  if (avoids || cards.empty()) return std::nullopt;

  if (atRandom) {
    if (!question.forced) return std::nullopt;
    Shuffle(cards);
    std::vector columns = {Recruit, Move, Build, Battle};
    std::ranges::stable_sort(columns, {}, [&](DecreeTypes column) { return length(player, column); });
    return Assignment{cards.front(), kavonMatch.random.Element(columns)};
  }

  UsableCards usable = {{Recruit, CanRecruitWith(player, cards)},
                        {Move, CanMoveWith(player, cards)},
                        {Battle, CanBattleWith(player, cards)},
                        {Build, CanBuildWith(player, cards)}};
  if (std::ranges::all_of(usable, [](const auto& column) { return column.second.empty(); })) {
    usable.at(Move) = CanMoveToMoveWith(player, cards);
    expectToTurmoilThisTurn = usable.at(Move).empty();
    if (!question.forced) return std::nullopt;
    if (expectToTurmoilThisTurn) {
      // Build is the last column, so the others can be resolved before the turmoil.
      Shuffle(cards);
      const auto loss = [&](Entity* card) { return std::pair(Suit(*card) == Suits::Bird, CardValue(*card)); };
      return Assignment{std::ranges::min(cards, {}, loss), Build};
    }
  }
  if (!question.forced && expectToWinAtEndOfTurn()) return std::nullopt;

  const Assignment best = bestAssignment(cards, usable);
  if (question.forced || (best.score >= scoreOfSecondCard && player.DecreeCards().size() <= shortDecree)) return best;
  return std::nullopt;
}

// Returns the best card to add to the decree, and its column. If several cards are equally good for a column, chooses
// the one of lowest value. If several columns are equally good, the order is recruit, move, battle, build.
auto SkerraDynastiesAIProfile::bestAssignment(const Cards& cards, const UsableCards& usable) -> Assignment {
  const auto merit = [&](const Assignment& one) { return std::pair(one.score, -CardValue(*one.card)); };
  OrderedMap<DecreeTypes, Assignment> bestOfColumn;
  for (Entity* card : cards) {
    for (const auto& [column, fitting] : usable) {
      const Assignment next{card, column, assignmentScore(*card, column, std::ranges::count(fitting, card) > 0)};
      AILog("{} had a {}Decree amount of {}", *card, LowerCase(EnumUtil::GetName(column)), next.score);
      Assignment& best = bestOfColumn.try_emplace(column, next).first->second;
      if (merit(next) > merit(best)) best = next;
    }
  }

  Assignment best = bestOfColumn.at(Recruit);
  const Assignment &move = bestOfColumn.at(Move), &battle = bestOfColumn.at(Battle), &build = bestOfColumn.at(Build);
  if (move.score > best.score) best = move;
  // If only a wanderer can be attacked, a bird card fits wherever it goes. Any other battle card would mostly be used
  // against partners.
  const bool isSafe = Suit(*battle.card) == Suits::Bird || !WouldBattlePartners(player);
  if (battle.score > best.score && isSafe && HasMovesToSatisfyBattle(player, {battle.card})) best = battle;
  if (build.score > best.score && HasMovesToSatisfyBuild(player, {build.card})) best = build;
  return best;
}

int SkerraDynastiesAIProfile::assignmentScore(const Entity& card, DecreeTypes column, bool isUsable) {
  const Suits suit = Suit(card);
  const bool isBird = suit == Suits::Bird;
  const int base = baseScore(player, column, CardValue(card) < valuableCard, isBird);

  int score = isBird ? base - 1 : 0;
  if (isUsable) {
    // Shorter columns score more, so that all grow evenly.
    int gap = 0;
    for (DecreeTypes other : SkerraDynastiesPlayer::Columns) gap = std::max(gap, load(player, other));
    gap -= load(player, column);
    score = base + gap * gap;
    if (column == Move && !isBird) score += 1;
    if (column == Build && length(player, Build) == 0 && player.roosts->Children().size() > 1) score += 2;
  }

  if (column == Battle && expectToWinAtEndOfTurn()) score /= 2;
  // A recruit appears in a clearing of the card's suit, and can then move out of it with a move card of the same suit.
  // So a suit in the recruit column is also useful in the move column, and vice versa.
  if (column == Recruit && HoldsSuit(*player.moveDecree, suit) && !HoldsSuit(*player.recruitDecree, suit)) score += 1;
  if (column == Move && HoldsSuit(*player.recruitDecree, suit) && !HoldsSuit(*player.moveDecree, suit)) score += 1;
  if (column == Recruit &&
      std::ssize(player.warriorArea->Children()) < load(player, Recruit) + player.GetNumberToRecruit()) {
    score -= 5;
  }
  return score;
}

}  // namespace ai
