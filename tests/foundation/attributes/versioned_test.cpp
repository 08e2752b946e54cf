/*
 * Checks the version counters of a model, a value and a set, which tell a reader whether something
 * changed since the last look. A change that leaves the content equal must not move them.
 */
#include <gmock/gmock.h>

#include "foundation/attributes/versioned_model.h"
#include "foundation/attributes/versioned_set.h"
#include "foundation/attributes/versioned_value.h"

namespace foundation {
namespace {

using testing::ElementsAre;

// A model that looks for changes outside of it whenever its version is read.
class ScreenModel : public VersionedModel {
 public:
  // Compares on reading, and marks the change before asking the base, so that the number returned
  // already includes it.
  std::uint64_t Version() const override {
    if (seen != width) markDirty();
    seen = width;
    return VersionedModel::Version();
  }

  int width = 100;

 private:
  // Starts equal to width, so the first read finds no change.
  mutable int seen = 100;
};

TEST(VersionedModel, MovesOnWhenReadAfterChanges) {
  ScreenModel screen;
  EXPECT_EQ(screen.Version(), 1u);
  screen.width = 200;
  screen.width = 300;
  // Two changes between reads make one step.
  EXPECT_EQ(screen.Version(), 2u);
  EXPECT_EQ(screen.Version(), 2u);
}

TEST(VersionedValue, MovesOnWithEachChange) {
  VersionedValue<int> value;
  // Zero is what the value holds already, so it isn't counted.
  value.SetValue(0);
  EXPECT_EQ(value.Version(), 0u);
  value.SetValue(5);
  value.SetValue(5);
  value.SetValue(6);
  EXPECT_EQ(value.Version(), 2u);
}

TEST(VersionedSet, OnlyRealChangesCount) {
  VersionedSet<int> set({1, 2});
  EXPECT_EQ(set.Version(), 1u);

  EXPECT_FALSE(set.Add(1));
  EXPECT_FALSE(set.Remove(3));
  // Order and repetition don't matter: this is still {1, 2}.
  EXPECT_FALSE(set.Set({2, 1, 1}));
  EXPECT_FALSE(set.UnionWith({2, 1}));
  EXPECT_FALSE(set.ExceptWith({4}));
  EXPECT_FALSE(set.IntersectWith({3, 2, 1}));
  EXPECT_EQ(set.Version(), 1u);

  EXPECT_TRUE(set.Add(3));
  EXPECT_TRUE(set.Remove(1));
  // Two changes without a read between them move the version by one.
  EXPECT_EQ(set.Version(), 2u);
  EXPECT_TRUE(set.UnionWith({3, 4, 5}));
  EXPECT_EQ(set.Version(), 3u);
  EXPECT_TRUE(set.ExceptWith({5, 6}));
  EXPECT_EQ(set.Version(), 4u);
  EXPECT_TRUE(set.IntersectWith({4, 3}));
  EXPECT_EQ(set.Version(), 5u);
  // From {2, 3}: the union gives {2, 3, 4, 5}, taking out 5 leaves {2, 3, 4}, and the intersection
  // {3, 4}.
  EXPECT_THAT(set.Items(), ElementsAre(3, 4));
  EXPECT_TRUE(set.Set({3}));
  EXPECT_EQ(set.Version(), 6u);
  EXPECT_TRUE(set.Clear());
  EXPECT_FALSE(set.Clear());
  EXPECT_EQ(set.Version(), 7u);
}

}  // namespace
}  // namespace foundation
