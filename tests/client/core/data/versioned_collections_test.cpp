/*
 * Lists, maps and properties are written to here, and the version or callback must show whether
 * anything changed. Changes to a collection are folded: those made between two reads of the
 * version count as one step, so reading the version is itself part of what is tested. Writes that
 * leave the contents as they were mostly leave the version alone, and the tables and checks below
 * name the exact cases.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <string>

#include "client/core/data/versioned_map.h"
#include "client/core/data/versioned_property.h"

namespace client::core {
namespace {

using testing::ElementsAre;

TEST(VersionedList, StepsOnceForAllChangesBetweenTwoLooksAndNotForWritesThatChangeNothing) {
  using List = VersionedList<int>;
  // Each case starts from {1, 2} at version 1, and steps is what the change adds to that. Three
  // adds fold into one step, but each mark is a step of its own, so an add with a mark gives two.
  // Adding an empty range still counts as one.
  const struct {
    const char* name;
    std::function<void(List&)> change;
    std::vector<int> after;
    unsigned steps;
  } cases[] = {
      {"three adds", [](List& list) { list.Add(3), list.Add(4), list.Insert(0, 0); }, {0, 1, 2, 3, 4}, 1},
      {"two marks", [](List& list) { list.MarkDirty(), list.MarkDirty(); }, {1, 2}, 2},
      {"add and mark", [](List& list) { list.Add(3), list.MarkDirty(); }, {1, 2, 3}, 2},
      {"empty range", [](List& list) { list.AddRange({}); }, {1, 2}, 1},
      {"remove", [](List& list) { EXPECT_TRUE(list.Remove(1)); }, {2}, 1},
      {"remove nothing", [](List& list) { EXPECT_FALSE(list.Remove(7)); }, {1, 2}, 0},
      {"clear", [](List& list) { list.Clear(); }, {}, 1},
      {"same item", [](List& list) { list.SetAt(1, 2); }, {1, 2}, 0},
      {"other item", [](List& list) { list.SetAt(1, 5); }, {1, 5}, 1},
      {"same contents", [](List& list) { list.Set({1, 2}); }, {1, 2}, 0},
      {"prefix", [](List& list) { list.Set({1}); }, {1}, 1},
      {"other order", [](List& list) { list.Set({2, 1}); }, {2, 1}, 1},
      {"sorted", [](List& list) { list.Sort(); }, {1, 2}, 0},
      {"unsorted", [](List& list) { list.Sort(std::greater()); }, {2, 1}, 1},
      {"write outside", [](List& list) { EXPECT_THROW(list.SetAt(2, 0), std::out_of_range); }, {1, 2}, 0},
      {"insert outside", [](List& list) { EXPECT_THROW(list.Insert(3, 0), std::out_of_range); }, {1, 2}, 0},
      {"remove outside", [](List& list) { EXPECT_THROW(list.RemoveAt(2), std::out_of_range); }, {1, 2}, 0},
  };
  for (const auto& [name, change, after, steps] : cases) {
    List list({1, 2});
    change(list);
    EXPECT_EQ(list.Items(), after) << name;
    EXPECT_EQ(list.Version(), 1 + steps) << name;
    // The second look must give the same number, since the first has already counted the pending
    // change.
    EXPECT_EQ(list.Version(), 1 + steps) << name;
  }
}

TEST(VersionedMap, FoldsChangesAndIgnoresWritesThatChangeNothing) {
  VersionedMap<int, std::string> map;
  // Clearing an empty map changes nothing, so the version stays at 1.
  map.Clear();
  EXPECT_EQ(map.Version(), 1);
  map.Add(1, "a");
  map.Set(2, "b");
  // Two writes without a look between them make one step.
  EXPECT_EQ(map.Version(), 2);

  map.Set(1, "a");
  // The same pairs in another order are the same map.
  map.Set({{2, "b"}, {1, "a"}});
  EXPECT_FALSE(map.Remove(3));
  // Add refuses a key that exists, unlike Set, and leaves the old value in place.
  EXPECT_THROW(map.Add(1, "x"), std::invalid_argument);
  EXPECT_EQ(map.at(1), "a");
  EXPECT_EQ(map.Version(), 2);

  map.Set({{2, "b"}, {1, "c"}});
  EXPECT_EQ(map.Version(), 3);
  EXPECT_TRUE(map.Remove(2));
  EXPECT_EQ(map.Version(), 4);
}

TEST(VersionedMap, ItsViewsStayCurrentAndMakeEachChangeAStep) {
  VersionedMap<int, std::string> map;
  // Once these views have been asked for, changes to the map are no longer folded: the two adds
  // below take the version from 1 to 3, not to 2.
  const auto& keys = map.Keys();
  const auto& values = map.Values();
  map.Add(1, "a");
  map.Add(2, "b");
  EXPECT_EQ(map.Version(), 3);
  EXPECT_THAT(keys.Items(), ElementsAre(1, 2));

  const auto keysBefore = keys.Version();
  const auto valuesBefore = values.Version();
  // A new value under an old key moves the values but not the keys, so readers of the keys needn't
  // look again.
  map.Set(1, "c");
  EXPECT_EQ(map.Version(), 4);
  EXPECT_EQ(keys.Version(), keysBefore);
  EXPECT_EQ(values.Version(), valuesBefore + 1);
  EXPECT_THAT(values.Items(), ElementsAre("c", "b"));
}

TEST(VersionedProperty, TellsItsOwnerAfterARealChangeOnly) {
  std::vector<std::optional<float>> seen;
  // The callback reads the property it belongs to, so the new value must be stored before the
  // call. It isn't called for the initial value.
  VersionedProperty<std::optional<float>> volume([&] { seen.push_back(volume.Value()); }, 0.0f);
  // Negative zero equals zero, so this isn't a change.
  volume.SetValue(-0.0f);
  volume.SetValue(1);
  volume.SetValue(std::nullopt);
  volume.SetValue(std::nullopt);
  EXPECT_THAT(seen, ElementsAre(1, std::nullopt));

  volume.SetValue(NAN);
  // NaN is unequal to itself, so a plain comparison would report this second write too. It has to
  // count as the same value.
  volume.SetValue(NAN);
  EXPECT_EQ(seen.size(), 3);
}

}  // namespace
}  // namespace client::core
