/*
 * Builds a small table of serialized entities and checks how the tree made from it assigns seats
 * and finds piles. Seats follow the list of accounts given to the tree, not the order of the
 * players on the table.
 */
#include "framework/match/model/simple_entities.h"

#include <gtest/gtest.h>

#include "client/core/data/text_data.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/match_state.h"

namespace framework::match {
namespace {

SerializedEntity entityOf(std::string name, AccountID owner = {}, std::vector<SerializedEntity> children = {}) {
  const auto attributes = std::make_shared<MutableAttributes>();
  attributes->SetAttribute(CoreAttributes::Name, std::make_shared<LocalizableText>("The " + name));
  // The name is moved away here, so the attribute above must be made first.
  SerializedEntity entity{EntityID::New(), {}, owner, std::move(name), attributes, std::move(children)};
  // The children can learn their parent's id only now that it exists.
  for (SerializedEntity& child : entity.children) child.parentID = entity.entityID;
  return entity;
}

struct Seats final : ISimpleEntityConfigurator {
  void ConfigurePlaymat(EntityComponent&) override { told += "playmat "; }
  void ConfigurePlayer(EntityComponent&, int playerIndex) override { told += std::to_string(playerIndex) + ' '; }
  void ConfigureEntity(EntityComponent&) override { told += "entity "; }
  std::string told;
};

TEST(SimpleEntities, KnowSeatsByAccountAndPilesByEitherName) {
  const AccountID ada = AccountID::New(), bo = AccountID::New();
  const SerializedEntity top = entityOf(
      "Table", {}, {entityOf("Player", bo, {entityOf("Hand", bo)}), entityOf("Deck"), entityOf("Player", ada)});
  const auto seats = std::make_shared<Seats>();
  SimpleEntities tree({ada, bo}, top, seats);
  // Parents come before their children, in table order. The player of bo stands first but has seat
  // 1, because ada leads the list of accounts.
  EXPECT_EQ(seats->told, "playmat 1 entity entity 0 ");
  EXPECT_EQ(tree.GetPlayerByIndex(0)->OwningPlayerID(), ada);
  EXPECT_EQ(tree.GetPlayerByIndex(2), nullptr);
  EXPECT_EQ(tree.GetPlayerIndexForAccountID(AccountID::New()), -1);
  ASSERT_TRUE(tree.GetPlayerPile(1, "Hand"));
  // A pile is found by its entity name as well as by its name attribute.
  EXPECT_EQ(tree.GetPlayerPile(1, "The Hand"), tree.GetPlayerPile(1, "Hand"));
  EXPECT_EQ(tree.GetPlayerPile(0, "Hand"), nullptr);
  ASSERT_TRUE(tree.GetPlaymatPile("Deck"));

  // The copy takes its own order of accounts, so bo moves from seat 1 to seat 0 and the hand with
  // him.
  const SimpleEntities copy({bo, ada}, tree, std::make_shared<Seats>());
  tree.Remove(tree.GetPlayerPile(1, "Hand")->ID());
  ASSERT_TRUE(copy.GetPlayerPile(0, "Hand")) << "what changes later is no matter of the copy";
  EXPECT_EQ(copy.GetPlayerByIndex(0)->OwningPlayerID(), bo);
}

}  // namespace
}  // namespace framework::match
