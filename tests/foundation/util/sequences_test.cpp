/*
 * Checks small helpers for sequences: searching, merging and removing items, walking a tree,
 * listing combinations and products, adding counts, drawing by weight, and caching a value. They
 * are independent of each other, and the expectations mostly settle the order of results and what
 * happens with duplicates and empty input. The weighted draw is tested with a generator whose next
 * number is fixed, so each possible roll can be tried.
 */
#include "foundation/util/sequences.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "foundation/util/cached.h"
#include "foundation/util/combinations.h"
#include "foundation/util/counts.h"

namespace foundation {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using Ints = std::vector<int>;

TEST(Sequences, FindsAndSorts) {
  const std::vector<std::string> words{"apple", "avocado", "banana"};
  EXPECT_EQ(FirstIndexOf(words, [](const std::string& word) { return word.size() > 5; }), 1);
  EXPECT_EQ(FirstIndexOf(words, &std::string::empty), -1);
  // The first item of each key is kept, so "avocado" gives way to "apple".
  EXPECT_THAT(DistinctBy(words, [](const std::string& word) { return word[0]; }), ElementsAre("apple", "banana"));
  // When the shorter list runs out, the rest of the longer one follows.
  EXPECT_THAT(Interleave(Ints{1, 2, 3}, Ints{9}), ElementsAre(1, 9, 2, 3));
  EXPECT_THAT(Interleave(Ints{}, Ints{8, 9}), ElementsAre(8, 9));
  // Each item to remove takes away one occurrence at most: one of the two 1s stays, and the second
  // 3 and the 4 find nothing.
  EXPECT_THAT(Without(Ints{1, 1, 2, 3}, Ints{1, 3, 3, 4}), ElementsAre(1, 2));
}

TEST(Sequences, NodesComeAfterWhatIsBelowThem) {
  // The return type is spelled out because it can't be deduced from braced lists.
  const auto childrenOf = [](const std::string& node) -> std::vector<std::string> {
    if (node == "A") return {"B", "C"};
    if (node == "B") return {"D"};
    return {};
  };
  EXPECT_THAT(PostOrderTraversal(std::string("A"), childrenOf), ElementsAre("D", "B", "C", "A"));
}

TEST(Combinations, AscendInTheOrderOfTheList) {
  // An item is followed only by greater ones, taken in list order: 3 has none, 1 goes with 3 and
  // then 2, and 2 goes with 3. That is also why two equal 1s never form a pair in the next case.
  EXPECT_THAT(Combinations(Ints{3, 1, 2}, 2), ElementsAre(Ints{1, 3}, Ints{1, 2}, Ints{2, 3}));
  EXPECT_THAT(Combinations(Ints{1, 1, 2}, 2), ElementsAre(Ints{1, 2}, Ints{1, 2}));
  // Size 0 gives no combination at all, while the product of no lists below gives one empty
  // choice.
  EXPECT_THAT(Combinations(Ints{1, 2}, 0), IsEmpty());
  EXPECT_THAT(CombinationsWithRepetition(Ints{1, 2}, 3),
              ElementsAre(Ints{1, 1, 1}, Ints{1, 1, 2}, Ints{1, 2, 2}, Ints{2, 2, 2}));
}

TEST(CartesianProduct, LastListVariesFastest) {
  EXPECT_THAT(CartesianProduct<int>({{1, 2}, {7, 8}}), ElementsAre(Ints{1, 7}, Ints{1, 8}, Ints{2, 7}, Ints{2, 8}));
  EXPECT_THAT(CartesianProduct<int>({}), ElementsAre(Ints{}));
  EXPECT_THAT(CartesianProduct<int>({{1, 2}, {}}), IsEmpty());
}

TEST(Counts, AddUpInOrder) {
  const OrderedMap<std::string, int> first{{"a", 1}, {"b", 2}}, second{{"c", 4}, {"b", 3}};
  EXPECT_THAT(AddCounts(first, second), ElementsAre(Pair("a", 1), Pair("b", 5), Pair("c", 4)));
}

// A generator that always draws the given number.
class Loaded : public SeededRandom {
 public:
  explicit Loaded(int next) : SeededRandom(0), next(next) {}
  std::int32_t Next(std::int32_t limit) override {
    // The limit must be the sum of the weights below, 1 + 0 + 5.
    EXPECT_EQ(limit, 6);
    return next;
  }

 private:
  int next;
};

// Roll 0 falls to x and rolls 1 to 5 to z; y has weight 0 and is never drawn. If the weights add
// up to nothing, the result is 0 rather than the key 3.
TEST(Counts, WeightsDecideTheRoll) {
  const OrderedMap<char, int> weights{{'x', 1}, {'y', 0}, {'z', 5}};
  std::string drawn;
  for (int roll = 0; roll < 6; ++roll) {
    Loaded random(roll);
    drawn += RollWeightedItem(weights, random);
  }
  EXPECT_EQ(drawn, "xzzzzz");
  SeededRandom random(0);
  EXPECT_EQ(RollWeightedItem(OrderedMap<int, int>{{3, 0}}, random), 0);
}

TEST(Cached, MakesItsValueWhenAsked) {
  int made = 0;
  Cached<int> cached([&] { return ++made; });
  EXPECT_EQ(made, 0);
  // Both calls share one value, 1 + 1. Making it twice would give 1 + 2.
  EXPECT_EQ(cached.Get() + cached.Get(), 2);
  cached.Invalidate();
  EXPECT_EQ(cached.Get(), 2);
}

}  // namespace
}  // namespace foundation
