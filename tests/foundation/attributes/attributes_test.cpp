/*
 * Checks sets of attributes: reading and writing them by key, their JSON form, the registry of
 * definitions, and entities that fall back to the attributes of their content. Keys are typed
 * handles around a number, and JSON carries just the number, so reading needs the registry to find
 * the type. The registry is therefore filled once for the suite, before the first test. A
 * recurring rule is that an attribute can be present in a set and still have no value, which
 * decides between defaults, fallbacks and what gets written.
 */
#include "foundation/attributes/attributes.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/attributes/attribute_definitions.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/attributes/define_attributes.h"
#include "foundation/attributes/object_attributes.h"
#include "foundation/attributes/reward_definition.h"

namespace foundation {
namespace {

using CoreAttributes::PlayerTurnTimer;
using testing::ElementsAre;

VORN_ENUM(Suit, Fox, Mouse);

// One list drives both macros below, so declarations and definitions can't drift apart. The number
// is what JSON shows as "name".
#define TEST_ATTRIBUTES(KEY)        \
  KEY(Strength, 1, IntKey)          \
  KEY(Trump, 2, ValueKey<Suit>)     \
  KEY(Cost, 3, ListKey<Suit>)       \
  KEY(Prices, 4, MapKey<Suit, int>) \
  KEY(Hints, 5, ObjectKey<ReadOnlyAttributes>)

DECLARE_ATTRIBUTES(TEST_ATTRIBUTES)
DEFINE_ATTRIBUTES(TEST_ATTRIBUTES)

const IntKey unregistered(6, "Unregistered");

// Gives the numbers in the order of iteration, including attributes that have no value.
template <class Attributes>
std::vector<int> keysOf(const Attributes& attributes) {
  std::vector<int> keys;
  for (const IAttribute& attribute : attributes) keys.push_back(attribute.Name());
  return keys;
}

// A record that reports one changed attribute.
struct Change : Object {
  // Held by its interface, so reading it has to pick the concrete type from the number in the
  // text.
  std::shared_ptr<IAttribute> attribute;
  std::shared_ptr<ReadOnlyAttributes> others;
  DESCRIBED(Change);
};
DESCRIBE(Change, void, MEMBER(attribute, "attribute"), MEMBER(others, "others"))

class AttributesTest : public testing::Test {
 protected:
  // The definitions are static because the registry refers to this very object later on. The first
  // Initialize stands, so both lists have to go in together.
  static void SetUpTestSuite() {
    std::vector<const IAttributeDefinition*> list(DefinitionsList().begin(), DefinitionsList().end());
    list.insert(list.end(), CoreAttributes::DefinitionsList().begin(), CoreAttributes::DefinitionsList().end());
    static const AttributeDefinitions definitions(std::move(list));
    AttributeDefinitions::Initialize(definitions);
  }

  MutableAttributes set;
};

TEST_F(AttributesTest, OnlyTheOwnerAddsByReadingAndSeesWhatBecomesOfIt) {
  // The same object seen as read-only. Reading through it, or reading with a default, adds nothing
  // to the set.
  const ReadOnlyAttributes& view = set;
  EXPECT_EQ(view.GetAttribute(Strength).Value(), std::nullopt);
  EXPECT_EQ(set.GetAttributeValue(Trump, Suit::Mouse), Suit::Mouse);
  EXPECT_TRUE(set.empty());

  // Reading through the mutable set does add the attribute, and the reference must outlive growth:
  // the loop below adds an attribute for each definition before the value is changed.
  const Attribute<std::optional<int>>& kept = set.GetAttribute(Strength);
  EXPECT_EQ(&set.GetAttribute(Strength.Key()), &kept);
  for (const IAttributeDefinition* definition : AttributeDefinitions::Definitions())
    set.GetAttribute(definition->Key());
  set.SetAttribute(Strength, 4);
  EXPECT_EQ(kept.Value(), 4);
  EXPECT_EQ(&view.GetAttribute(Strength), &kept);
}

TEST_F(AttributesTest, ADefaultStandsForWhateverIsAbsent) {
  // Both exist from here on but have no value, so the defaults still apply.
  set.GetAttribute(Strength);
  set.GetAttribute(Cost);
  EXPECT_EQ(set.GetAttributeValue(Strength, 7), 7);
  EXPECT_EQ(set.GetAttributeValue(Cost, {Suit::Fox}), std::vector{Suit::Fox});
  EXPECT_EQ(set.GetAttributeValue(Cost), nullptr);
  EXPECT_EQ(set.GetAttributeValue(CoreAttributes::ScreenName, "nobody"), "nobody");

  // Zero and an empty list are values, not absence, so the defaults no longer apply.
  set.SetAttribute(Strength, 0);
  set.SetAttribute(Cost, {});
  EXPECT_EQ(set.GetAttributeValue(Strength, 7), 0);
  EXPECT_THAT(set.GetAttributeValue(Cost, {Suit::Fox}), ElementsAre());
  // An attribute of a plain enum always has a value once it exists, so the default isn't used.
  set.GetAttribute(Trump);
  EXPECT_EQ(set.GetAttributeValue(Trump, Suit::Mouse), Suit::Fox);
}

TEST_F(AttributesTest, ManyKeysAreFoundInTheirOrder) {
  std::vector<std::unique_ptr<IntKey>> definitions;
  std::vector<int> keys;
  for (int i = 0; i < 300; ++i) {
    // 7919 and 1000 share no factor, so the 300 keys differ. They run -500, 419, 338 and so on,
    // unsorted and partly negative, and the set must keep that order of insertion.
    keys.push_back(i * 7919 % 1000 - 500);
    definitions.push_back(std::make_unique<IntKey>(keys.back(), "Key"));
    set.SetAttribute(*definitions.back(), i);
  }
  EXPECT_EQ(keysOf(set), keys);
  for (int i = 0; i < 300; ++i) ASSERT_EQ(set.GetAttributeValue(*definitions[i], -1), i);
  EXPECT_FALSE(set.FindAttribute(1000));
}

TEST_F(AttributesTest, UnknownKeysChangeNothing) {
  const IAttribute& missing = set.GetAttribute(999);
  EXPECT_EQ(missing.Name(), 999);
  EXPECT_FALSE(missing.HasValue());
  // Unknown numbers get a shared placeholder: another set returns the very same object.
  EXPECT_EQ(&missing, &MutableAttributes().GetAttribute(999));
  set.SetAttribute(missing);
  // The attribute holds a 3, but its number isn't in the registry, so the set ignores it.
  set.SetAttribute(*unregistered.Factory(3));
  EXPECT_TRUE(set.empty());
}

TEST_F(AttributesTest, ReplacingClearsWhatIsNotMentioned) {
  set.SetAttribute(Strength, 1);
  set.SetAttribute(Trump, Suit::Mouse);
  MutableAttributes copy(set);
  MutableAttributes other;
  other.SetAttribute(Strength, 5);

  // Replacing a set with itself must not clear it first and lose the values.
  set.ReplaceWith(set);
  EXPECT_EQ(set.GetAttributeValue(Trump), Suit::Mouse);
  set.ReplaceWith(other);
  EXPECT_EQ(set.GetAttributeValue(Strength), 5);
  // Trump isn't in the other set, so it is cleared. It stays in place as an entry and falls back
  // to Fox, the first value of the enum.
  EXPECT_EQ(set.GetAttributeValue(Trump), Suit::Fox);
  EXPECT_THAT(keysOf(set), ElementsAre(Strength.Key(), Trump.Key()));
  EXPECT_EQ(copy.GetAttributeValue(Strength), 1);

  // Unlike ReplaceWith, this leaves alone what the other set doesn't mention.
  copy.UpdateWith(other);
  EXPECT_EQ(copy.GetAttributeValue(Trump), Suit::Mouse);
}

TEST_F(AttributesTest, SetsTravelWithoutAbsentValues) {
  set.SetAttribute(PlayerTurnTimer, 45);
  // Has an original value but no value, which is enough to drop it from the text below.
  set.GetAttribute(Strength).SetOriginalValue(3);
  // A plain enum can't be absent, so just reading it makes it appear in the text with all three
  // values.
  set.GetAttribute(Trump);
  set.SetAttribute(Prices, {{Suit::Mouse, 2}, {Suit::Fox, 1}});
  auto hints = std::make_shared<MutableAttributes>();
  hints->SetAttribute(Strength, 1);
  set.SetAttribute(Hints, hints);
  const std::string text = JSON::ToJSON(set);
  EXPECT_EQ(text, R"([{"name":100082,"value":45,"originalValue":45},)"
                  R"({"name":2,"value":"Fox","modValue":"Fox","originalValue":"Fox"},)"
                  R"({"name":4,"value":{"Mouse":2,"Fox":1},"originalValue":{"Mouse":2,"Fox":1}},)"
                  R"({"name":5,"value":[{"name":1,"value":1,"originalValue":1}],)"
                  R"("originalValue":[{"name":1,"value":1,"originalValue":1}]}])");
  EXPECT_EQ(JSON::ToJSON(JSON::Parse<ReadOnlyAttributes>(text)), text);
}

TEST_F(AttributesTest, SetsReadFromArraysAndObjects) {
  // The unknown 999 is skipped together with its nested value, and reading continues at the right
  // place behind it.
  auto read = JSON::Parse<MutableAttributes>(
      R"([{"name":999,"value":{"a":[1,{"b":2}]},"modValue":3},{"name":100082,"value":45}])");
  EXPECT_THAT(keysOf(read), ElementsAre(100082));
  EXPECT_EQ(read.GetAttribute(PlayerTurnTimer).OriginalValue(), 45);

  // The member names "a" and "b" don't matter. When a number occurs twice the later one wins, for
  // the original value as well.
  read = JSON::Parse<MutableAttributes>(R"({"a":{"name":100082,"value":45},"b":{"name":100082,"value":46}})");
  EXPECT_THAT(keysOf(read), ElementsAre(100082));
  EXPECT_EQ(read.GetAttribute(PlayerTurnTimer).Value(), 46);
  EXPECT_EQ(read.GetAttribute(PlayerTurnTimer).OriginalValue(), 46);

  // The number has to come before the value, since it decides how the value is read. Extra
  // members, numbers too big for an int and an unclosed array are refused too.
  for (const char* text : {"[1]", "[null]", "3", R"([{"name":100082,"value":45,"extra":1}])",
                           R"([{"value":45,"name":100082}])", R"([{"name":100082,"value":"many"}])",
                           R"([{"name":10000000000,"value":1}])", R"([{"name":100082,"value":45})"}) {
    EXPECT_THROW(JSON::Parse<MutableAttributes>(text), JsonError) << text;
  }
}

TEST_F(AttributesTest, AChangeTellsThatAValueHasGone) {
  Change change;
  change.attribute = Strength.Factory();
  const std::string text = JSON::ToJSON(change);
  // A single attribute is written even without a value, while a set would leave it out. That is
  // how a change can say that a value is gone.
  EXPECT_EQ(text, R"({"attribute":{"name":1}})");
  auto read = JSON::Deserialize<Change>(text);
  ASSERT_TRUE(read && read->attribute);
  EXPECT_EQ(read->attribute->Definition(), Strength);
  EXPECT_FALSE(read->attribute->HasValue());

  // Without a value in the text the original one stands in, and the modifier doesn't.
  read = JSON::Deserialize<Change>(R"({"attribute":{"name":100082,"modValue":5,"originalValue":30},"others":null})");
  EXPECT_EQ(PlayerTurnTimer.Typed(*read->attribute).Value(), 30);
  EXPECT_EQ(PlayerTurnTimer.Typed(*read->attribute).ModValue(), 5);

  read = JSON::Deserialize<Change>(R"({"attribute":{"name":100082,"originalValue":30}})");
  const auto& timer = PlayerTurnTimer.Typed(*read->attribute);
  EXPECT_EQ(timer.Value(), 30);
  EXPECT_EQ(timer.OriginalValue(), 30);
  EXPECT_EQ(timer.ModValue(), std::nullopt);
  // Reading counts as creation and not as a change.
  EXPECT_EQ(timer.Version(), 1u);

  // An unknown number gives an empty attribute that still knows its number, and the members after
  // it are read as usual. An empty array gives an empty set, not null.
  read = JSON::Deserialize<Change>(R"({"attribute":{"name":999,"value":{"name":1}},"others":[]})");
  EXPECT_EQ(read->attribute->Name(), 999);
  EXPECT_FALSE(read->attribute->HasValue());
  EXPECT_TRUE(read->others);
}

TEST_F(AttributesTest, TheRegistryKnowsEachKeyOnce) {
  const AttributeDefinitions& definitions = AttributeDefinitions::Definitions();
  EXPECT_EQ(definitions.Find(100082), &PlayerTurnTimer);
  EXPECT_EQ(definitions.Find(100082)->Name(), "PlayerTurnTimer");
  EXPECT_EQ(definitions.Find(6), nullptr);
  // Has to be adjusted whenever a core attribute is added or removed.
  EXPECT_EQ(CoreAttributes::DefinitionsList().size(), 27);

  const IntKey namesake(PlayerTurnTimer.Key(), "Namesake");
  // Definitions compare by number and not by name, so this one counts as a duplicate below.
  EXPECT_EQ(namesake, PlayerTurnTimer);
  EXPECT_THROW(AttributeDefinitions({&PlayerTurnTimer, &Strength, &namesake}), std::logic_error);

  const AttributeDefinitions late({&unregistered});
  // A second call changes nothing. It must not keep this object either, which is gone when the
  // test ends.
  AttributeDefinitions::Initialize(late);
  EXPECT_EQ(&AttributeDefinitions::Definitions(), &definitions);
}

TEST_F(AttributesTest, RewardsAreReadAsTheirClass) {
  // Registering the class lets the reader turn "name":"NoReward" back into that type.
  classes::Register<NoReward>();
  auto reward = std::make_shared<NoReward>();
  reward->rewardAmount = 3;
  set.SetAttribute(CoreAttributes::Rewards, {reward});
  const std::string text = JSON::ToJSON(set);
  EXPECT_EQ(text, R"([{"name":10630,"value":[{"rewardAmount":3,"name":"NoReward"}],)"
                  R"("originalValue":[{"rewardAmount":3,"name":"NoReward"}]}])");
  auto rewards = JSON::Parse<MutableAttributes>(text).GetAttributeValue(CoreAttributes::Rewards, {});
  ASSERT_EQ(rewards.size(), 1);
  EXPECT_EQ(rewards[0]->ToString(), "[RewardDefinition] Type NoReward, RewardType , Amount 3, Flavor ");
}

TEST_F(AttributesTest, AnEntityReadsWhatItDoesNotOwnFromItsContent) {
  ObjectAttributes content;
  content.Has(Strength, 2).Has(Cost, {Suit::Fox, Suit::Mouse});
  ObjectAttributes entity(&content);
  EXPECT_EQ(entity.GetAttributeValue(Strength, 0), 2);

  entity.SetAttribute(Strength, 5);
  EXPECT_EQ(entity.GetAttributeValue(Strength, 0), 5);
  EXPECT_EQ(content.GetAttributeValue(Strength, 0), 2);

  entity.RemoveAttribute(Strength);
  EXPECT_EQ(entity.GetAttributeValue(Strength, 0), 2);
  // Removing hides the entry but leaves it in the set with its old 5, while reads go to the
  // content again.
  ASSERT_THAT(keysOf(entity), ElementsAre(Strength.Key()));
  EXPECT_EQ(Strength.Typed(*entity.begin()).Value(), 5);

  // With no content left the default applies; the hidden 5 doesn't come back. Setting a value
  // makes the entry count again.
  entity.HasParent(nullptr);
  EXPECT_EQ(entity.GetAttributeValue(Strength, 7), 7);
  entity.SetAttribute(Strength, 6);
  EXPECT_EQ(entity.GetAttributeValue(Strength, 7), 6);
}

TEST_F(AttributesTest, ASnapshotIsSharedUntilSomethingIsSet) {
  ObjectAttributes content;
  content.Has(Strength, 2);
  ObjectAttributes entity(&content);
  const auto cost = std::make_shared<std::vector<Suit>>();
  // The changes run in order on the same entity. The third one sets the same list object after
  // growing it, so a snapshot can't rely on the pointer to notice.
  const std::function<void()> changes[] = {
      [&] { entity.SetAttribute(Strength, 5); },
      [&] { entity.SetAttribute(Cost, cost); },
      [&] { cost->push_back(Suit::Fox), entity.SetAttribute(Cost, cost); },
      [&] { entity.RemoveAttribute(Strength); },
      [&] { entity.HasParent(nullptr); },
  };
  for (const auto& change : changes) {
    change();
    const std::vector twice = {entity.Snapshot(), entity.Snapshot()};
    EXPECT_EQ(twice[0], twice[1]);
    // The freshly merged attributes serve as the reference: a snapshot must give the same text
    // alone, repeated, and inside other JSON.
    const std::string text = JSON::ToJSON(entity.SerializeAttributes());
    EXPECT_EQ(JSON::ToJSON(std::pair(1, twice)), "[1,[" + text + "," + text + "]]");
    EXPECT_EQ(JSON::ToJSON(std::pair(1, twice[0])), "[1," + text + "]");
  }
}

TEST_F(AttributesTest, AClearedValueHidesTheOneOfTheContentAlsoAfterAJourney) {
  ObjectAttributes content;
  content.Has(Strength, 2).Has(Trump, Suit::Mouse);
  ObjectAttributes entity(&content);
  // Explicitly setting no value differs from removing: the entry stays in force and hides the 2 of
  // the content.
  entity.SetAttribute(Strength, std::nullopt);
  entity.SetAttribute(PlayerTurnTimer, 60);
  EXPECT_EQ(entity.GetAttributeValue(Strength, 9), 9);

  const std::shared_ptr<MutableAttributes> merged = entity.SerializeAttributes();
  // The entity's own entries come first, then what only the content has. The content's Strength
  // isn't merged in, so the restored set gives the default 9 and not 2.
  EXPECT_THAT(keysOf(*merged), ElementsAre(Strength.Key(), PlayerTurnTimer.Key(), Trump.Key()));
  const ObjectAttributes restored(JSON::Parse<ReadOnlyAttributes>(JSON::ToJSON(merged)));
  EXPECT_EQ(restored.GetAttributeValue(Strength, 9), 9);
  EXPECT_EQ(restored.GetAttributeValue(PlayerTurnTimer, 0), 60);
  EXPECT_EQ(restored.GetAttributeValue(Trump, Suit::Fox), Suit::Mouse);
}

}  // namespace
}  // namespace foundation
