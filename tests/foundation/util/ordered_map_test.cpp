/*
 * Checks a map and a set that iterate in the order in which keys were added and still find entries
 * by key. Small cases fix the rules for duplicates, erasure, copies and moves, and a random
 * comparison with a plain list covers growth and shrinkage. Several tests go well beyond a handful
 * of entries, because the map gets an index from a certain size on and must behave alike with and
 * without it.
 */
#include "foundation/util/ordered_map.h"

#include <gmock/gmock.h>

#include <memory>
#include <random>
#include <ranges>
#include <string>
#include <vector>

namespace foundation {
namespace {

using testing::ElementsAre;
using testing::Pair;

static_assert(std::ranges::random_access_range<OrderedMap<int, int>>);
static_assert(std::ranges::random_access_range<const OrderedMap<int, int>>);

TEST(OrderedMap, KeepsTheOrderOfAddition) {
  // The second "z" is dropped: the first entry keeps both its value and its place. Assigning to
  // "a" afterwards changes the value but not the place.
  OrderedMap<std::string, int> map{{"z", 1}, {"a", 2}, {"m", 3}, {"z", 9}};
  map["a"] = 5;
  EXPECT_THAT(map, ElementsAre(Pair("z", 1), Pair("a", 5), Pair("m", 3)));

  EXPECT_TRUE(map.erase("z"));
  EXPECT_FALSE(map.erase("z"));
  // A key that was erased and is added again goes to the end.
  map["z"] = 7;
  EXPECT_THAT(map, ElementsAre(Pair("a", 5), Pair("m", 3), Pair("z", 7)));
  // The view is a "z" inside a longer text without a terminator, so the lookup has to respect its
  // length.
  EXPECT_EQ(*map.Find(std::string_view("zebra").substr(0, 1)), 7);
  EXPECT_EQ(map.Find("x"), nullptr);
  EXPECT_THROW(map.at("x"), std::out_of_range);
}

// Compares the map with a plain list during random additions and erasures, around and far above the size at which the
// map gets an index.
TEST(OrderedMap, AgreesWithAList) {
  // The fixed seed makes a failure repeatable.
  std::mt19937 random(1);
  for (int keys : {6, 12, 40, 3000}) {
    OrderedMap<int, int> map;
    std::vector<std::pair<int, int>> list;
    for (int round = 0; round < 4 * keys + 200; ++round) {
      // The keys are multiples of 16, so their lowest four bits are all alike, which is hard on an
      // index that relies on those bits.
      const int key = static_cast<int>(random() % keys) * 16;
      auto found = std::ranges::find(list, key, &std::pair<int, int>::first);
      ASSERT_EQ(map.contains(key), found != list.end());
      if (random() % 3 == 0) {
        // The result is compared before the list erases its entry, since that makes the iterator
        // invalid.
        ASSERT_EQ(map.erase(key), found != list.end());
        if (found != list.end()) list.erase(found);
      } else {
        map[key] = round;
        if (found != list.end()) {
          found->second = round;
        } else {
          list.emplace_back(key, round);
        }
      }
    }
    // Compares entries in sequence, so a wrong order fails even if every key has its value.
    ASSERT_TRUE(std::ranges::equal(
        map, list, [](auto& left, auto& right) { return left.first == right.first && left.second == right.second; }));
    for (auto& [key, value] : list) ASSERT_EQ(map.at(key), value);
  }
}

TEST(OrderedMap, ValuesStayWhereTheyAre) {
  OrderedMap<int, std::string> map;
  map[-1] = "gone";
  // The reference must survive 99 further additions and the erasure of the entry before it; the
  // write through it is then looked up in the map.
  std::string& kept = map[0];
  for (int key = 1; key < 100; ++key) map[key];
  map.erase(-1);
  kept = "kept";
  EXPECT_EQ(map.at(0), "kept");
}

TEST(OrderedMap, CopiesAreTheirOwn) {
  OrderedMap<int, int> map;
  for (int key = 0; key < 20; ++key) map[key] = key;
  OrderedMap<int, int> copy = map;
  EXPECT_EQ(copy, map);
  copy[3] = 0;
  EXPECT_NE(copy, map);
  EXPECT_EQ(map.at(3), 3);

  OrderedMap<int, int> moved = std::move(map);
  EXPECT_EQ(moved.at(19), 19);
  // A map that was moved from has no promised contents, so it is cleared before it is used again.
  map.clear();
  map[5] = 1;
  EXPECT_THAT(map, ElementsAre(Pair(5, 1)));
  // Order counts for equality: the same entries in another order make a different map.
  EXPECT_NE((OrderedMap<int, int>{{1, 1}, {2, 2}}), (OrderedMap<int, int>{{2, 2}, {1, 1}}));
}

TEST(OrderedMap, ErasesByCondition) {
  OrderedMap<int, std::unique_ptr<int>> map;
  for (int key = 0; key < 30; ++key) map[key] = std::make_unique<int>(key);
  // The keys 4, 14 and 24 stay, so 27 of 30 go. The values can't be copied, so closing the gaps
  // has to work by moving. The lookups afterwards show that keys still lead to their entries.
  EXPECT_EQ(erase_if(map, [](auto& entry) { return *entry.second % 10 != 4; }), 27u);
  EXPECT_TRUE(std::ranges::equal(std::views::keys(map), std::vector{4, 14, 24}));
  EXPECT_EQ(*map.at(24), 24);
  EXPECT_FALSE(map.contains(5));
}

TEST(OrderedSet, KeepsTheOrderOfAddition) {
  OrderedSet<std::string> set{"z", "a", "z"};
  for (int number = 0; number < 10; ++number) EXPECT_TRUE(set.insert(std::to_string(number)));
  EXPECT_FALSE(set.insert("5"));
  EXPECT_TRUE(set.erase("z"));
  EXPECT_THAT(set, ElementsAre("a", "0", "1", "2", "3", "4", "5", "6", "7", "8", "9"));
  EXPECT_TRUE(set.contains("9"));
  EXPECT_FALSE(set.contains("z"));
}

}  // namespace
}  // namespace foundation
