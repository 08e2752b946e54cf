/*
 * Checks the registry of attribute keys and the way attribute values survive being written to JSON
 * and read back. RegisterGame runs before the tests that parse, while the registry test looks keys
 * up without it.
 */
#include "game/attributes.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/tc_attributes.h"
#include "foundation/attributes/attribute_definitions.h"
#include "foundation/attributes/attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/json/json.h"
#include "game/board/path_segment.h"
#include "game/records/objective.h"
#include "game/register.h"

namespace game {
namespace {

TEST(KavonAttributes, AllKeysOfAMatchAreKnownOnce) {
  const AttributeDefinitions& keys = KavonAttributes::Definitions();
  // The number covers the keys of the game together with those of the engine and the foundation.
  // Adding or removing a key changes it.
  EXPECT_EQ(keys.end() - keys.begin(), 210);
  EXPECT_EQ(*keys.begin(), &KavonAttributes::NodeType);
  EXPECT_EQ(keys.end()[-1], &CoreAttributes::PlayerTurnTimer);

  EXPECT_EQ(keys.Find(500020), &KavonAttributes::Winner);
  EXPECT_EQ(keys.Find(10020), &KavonAttributes::CardImage);
  EXPECT_EQ(keys.Find(1200100), &TCAttributes::Points);
  EXPECT_EQ(keys.Find(10140), &CoreAttributes::Name);
  EXPECT_EQ(keys.Find(500037)->Name(), "PlayerTurnLocation");
  // Identifiers that belong to no key yield null and not some default key.
  for (int unused : {500068, 500079}) EXPECT_EQ(keys.Find(unused), nullptr) << unused;
}

TEST(KavonAttributes, KeepRecordsAndPathsInSavedMatches) {
  RegisterGame();
  MutableAttributes playmat;
  playmat.SetAttribute(KavonAttributes::Objectives, {{101, "tutorial1.goal.clearings", 2, 5}});
  playmat.SetAttribute(KavonAttributes::CurrentRiverFish, {{PathSegment(11, 4), Suits::Fox}});

  const auto read = JSON::Parse<MutableAttributes>(JSON::ToJSON(playmat));
  const std::vector<Objective> objectives = read.GetAttributeValue(KavonAttributes::Objectives, {});
  ASSERT_EQ(objectives.size(), 1);
  EXPECT_EQ(objectives[0].locStr, "tutorial1.goal.clearings");
  EXPECT_EQ(objectives[0].max, 5);
  const auto fish = read.GetAttributeValue(KavonAttributes::CurrentRiverFish, {});
  // Stored as 11 to 4 and found as 4 to 11: a path is the same key in both directions, also after
  // parsing.
  ASSERT_TRUE(fish.contains(PathSegment(4, 11)));
  EXPECT_EQ(fish.begin()->second, Suits::Fox);
}

TEST(KavonAttributes, AnEmptyIdentifierIsSavedAndNamesNothing) {
  RegisterGame();
  MutableAttributes player;
  player.SetAttribute(KavonAttributes::ChosenAbility, EntityID::Empty);
  const auto read = JSON::Parse<MutableAttributes>(JSON::ToJSON(player));
  EXPECT_EQ(read.GetAttributeValue(KavonAttributes::ChosenAbility), EntityID::Empty);
  // The value read back equals the empty identifier, yet it tests as false. A truth test therefore
  // cannot tell whether the attribute was saved.
  EXPECT_FALSE(read.GetAttributeValue(KavonAttributes::ChosenAbility));
}

}  // namespace
}  // namespace game
