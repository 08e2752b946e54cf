/*
 * Checks comparers that are built from one another, and the functions that pick the least or
 * greatest items of a sequence with them. OrderingOn makes a comparer from a member or function,
 * Descending reverses one, ThenBy chains several, and Before turns the result into the predicate
 * that a sort takes. The extremes take the same comparers, and differ in what they do about ties
 * and empty sequences.
 */
#include "foundation/util/comparison.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <string>
#include <vector>

#include "foundation/util/extremes.h"
#include "runtime/steps.h"

namespace foundation {
namespace {

using testing::ElementsAre;
using testing::ThrowsMessage;

struct Player {
  std::string name;
  int score;
  bool human;
};

// Names are single letters, so the joined string shows the order at a glance.
std::string namesOf(const std::vector<Player>& players) {
  std::string names;
  for (const Player& player : players) names += player.name;
  return names;
}

// Scores and kinds repeat on purpose, so that ties arise. The names ascend in list order, which
// makes "abcde" the sign of an untouched order.
const std::vector<Player> players{{"a", 2, true}, {"b", 5, false}, {"c", 5, true}, {"d", 2, false}, {"e", 5, true}};

TEST(Comparison, EachComparerBreaksTheTiesOfThoseBefore) {
  const auto byScore = OrderingOn(&Player::score);
  const auto byKind = OrderingOn([](const Player& player) { return player.human; });
  // Sorts a copy, and stably, so whatever the comparer leaves tied stays in list order.
  const auto sorted = [](const auto& comparer) {
    std::vector<Player> sorted = players;
    std::ranges::stable_sort(sorted, Before(comparer));
    return namesOf(sorted);
  };
  EXPECT_EQ(sorted(byScore), "adbce");
  EXPECT_EQ(sorted(Descending(byScore)), "bcead") << "what ties keeps its order";
  // Score 2 is shared by a (human) and d (not), so d moves ahead; among the fives b is the one
  // that isn't human and leads c and e.
  EXPECT_EQ(sorted(ThenBy(byScore, byKind)), "dabce") << "false comes before true";
  EXPECT_EQ(sorted(ThenBy(Descending(byScore), byKind, Descending(OrderingOn(&Player::name)))), "becda");
  // A chain of no comparers finds everything equal, so the stable sort changes nothing.
  EXPECT_EQ(sorted(ThenBy()), "abcde");

  const Comparer<Player> stored = MappedFrom(Descending(NaturalOrder()), &Player::score);
  EXPECT_EQ(sorted(ThenBy(stored, byKind)), "bceda");
}

TEST(Extremes, TheFirstOfEqualsWins) {
  const auto byScore = OrderingOn(&Player::score);
  EXPECT_EQ(MaxBy(players, byScore).name, "b");
  EXPECT_EQ(MinBy(players, byScore).name, "a");
  EXPECT_EQ(namesOf(AllMaxBy(players, byScore)), "bce");
  EXPECT_EQ(namesOf(AllMinBy(players, byScore)), "ad");
  // Three players share the top score, so there is no single one. Ordering by name as well breaks
  // the tie in favour of e.
  EXPECT_FALSE(SingleMaxBy(players, byScore));
  EXPECT_EQ(SingleMaxBy(players, ThenBy(byScore, OrderingOn(&Player::name)))->name, "e");
}

TEST(Extremes, NothingIsNoCandidate) {
  const std::vector<int> none;
  EXPECT_THAT([&] { MaxBy(none, NaturalOrder()); },
              ThrowsMessage<std::logic_error>("No elements in IEnumerable for MaxBy"));
  EXPECT_THAT([&] { MinBy(none, NaturalOrder()); },
              ThrowsMessage<std::logic_error>("No elements in IEnumerable for MinBy"));
  // Without a given fallback an empty sequence yields 0 for int.
  EXPECT_EQ(MaxByOrElse(none, NaturalOrder()), 0);
  EXPECT_EQ(MinOrElse(none, 7), 7);
  EXPECT_TRUE(AllMaxBy(none, NaturalOrder()).empty());
  EXPECT_FALSE(SingleMaxBy(none, NaturalOrder()));

  // The value for an empty sequence doesn't matter if there are elements.
  EXPECT_EQ(MaxByOrElse(std::vector{-2, -1}, NaturalOrder(), 9), -1);
  EXPECT_THAT(AllMaxBy(std::vector{-2, -1}, NaturalOrder()), ElementsAre(-1));
  EXPECT_EQ(MinOrElse(std::vector{2.5, 0.5}, 0.0), 0.5);
}

runtime::Steps<int> upTo(int last) {
  for (int number = 0; number <= last; ++number) co_yield number;
}

TEST(Extremes, TakeStepsToo) {
  // The comparer sees the remainders 0, 1, 2, 3, 0, but the result is the number itself.
  EXPECT_EQ(MaxBy(upTo(4), OrderingOn([](int number) { return number % 4; })), 3);
}

}  // namespace
}  // namespace foundation
