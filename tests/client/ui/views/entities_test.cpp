/*
 * Exercises the tree of entities that the views are built from: the order of children, refused
 * changes, attributes, removal, new ids and the lifetime of what was removed. The tests change the
 * tree through its own calls and then read names, counts and parents. A piece made without a
 * parent lands under the playmat, which is itself an entity and therefore part of the counts.
 */
#include "client/ui/views/views_test.h"
#include "foundation/attributes/core_attributes.h"

namespace client::ui {
namespace {

using EntitiesTest = ViewsTest;

std::string namesIn(const EntityComponent& parent) {
  std::string names;
  for (const EntityComponent* child : parent.Children()) names += child->EntityName();
  return names;
}

// The moved child is taken out before the position is counted. Moving "a" leaves "bc", so position
// 1 puts it between them and 2 at the end. A position past the end, a negative one and none at all
// also mean the end.
TEST_F(EntitiesTest, APositionCountsTheOtherChildren) {
  const std::pair<std::optional<int>, const char*> cases[] = {{0, "abc"}, {1, "bac"},  {2, "bca"},
                                                              {3, "bca"}, {-1, "bca"}, {{}, "bca"}};
  for (const auto& [position, order] : cases) {
    EntityComponent& pile = tree->Make("Pile");
    for (const char* name : {"a", "b", "c"}) tree->Make(name, &pile);
    pile.AddChild(*pile.Children()[0], position);
    EXPECT_EQ(namesIn(pile), order);
  }
}

TEST_F(EntitiesTest, WhatWouldCorruptTheTreeIsRefused) {
  EntityComponent& pile = tree->Make("Pile");
  EntityComponent& card = tree->Make("Card", &pile);
  EXPECT_ANY_THROW(card.AddChild(card));
  EXPECT_ANY_THROW(card.AddChild(pile));
  // Both ids are new, so the tree doesn't know the one given as parent. The next two calls name an
  // entity that was never added and an id that is already taken.
  EXPECT_ANY_THROW(tree->Add(EntityID::New(), {}, EntityID::New()));
  EXPECT_ANY_THROW(tree->Introduce(EntityID::New(), "Ghost", {}));
  EXPECT_ANY_THROW(tree->MapEntityID(tree->Playmat()->ID(), EntityID::New()));
  // The playmat, the pile and the card: the refused calls have left nothing half done.
  EXPECT_EQ(tree->All().size(), 3u);
  EXPECT_EQ(card.GetPath(), ".Pile.Card.");
}

TEST_F(EntitiesTest, AnAttributeThatIsHeldShowsEveryIntroduction) {
  EntityComponent& entity = tree->Add(EntityID::New(), {}, {});
  // The reference is taken before the attribute has a value and is read after each introduction,
  // so introducing must fill the same attribute object and not put another in its place.
  const auto& held = entity.GetAttribute(CoreAttributes::TutorialID);
  tree->ModifyAttribute(entity.ID(), *CoreAttributes::TutorialID.Factory(9));
  EXPECT_THAT(TakeComplaints(), ElementsAre("Attribute modified before entity introduced: 100062"));

  const std::uint64_t unknown = entity.Version();
  for (const int value : {1, 2}) {
    MutableAttributes attributes;
    attributes.SetAttribute(CoreAttributes::TutorialID, value);
    tree->Introduce(entity.ID(), "Card", attributes);
    EXPECT_EQ(held.Value(), value);
    // The version is the same after the second introduction as after the first; it does not add up
    // over introductions.
    EXPECT_EQ(entity.Version(), unknown + 2);
  }
}

TEST_F(EntitiesTest, RemovingAndRemappingTakeTheChildrenAlong) {
  EntityComponent& a = tree->Make("a");
  tree->Make("b");
  EntityComponent& x = tree->Make("x", &a);
  tree->Make("y", &a);
  const EntityID fresh = EntityID::New();
  tree->MapEntityID(a.ID(), fresh);
  // The entity under the new id takes over the place ahead of "b" and the children in their order.
  // The old object can still be asked for its id, but the tree no longer finds it.
  EXPECT_EQ(namesIn(*tree->Playmat()), "ab");
  EXPECT_EQ(namesIn((*tree)[fresh]), "xy");
  EXPECT_FALSE(tree->Find(a.ID()));

  tree->Remove(fresh);
  // The playmat and "b" remain. The children left the tree with their parent, and x can still be
  // read here because such entities are not freed.
  EXPECT_EQ(tree->All().size(), 2u);
  EXPECT_FALSE(x.Parent());
}

// Entities of the rules are never freed, even without a parent, because a game's tree keeps plain pointers to them.
TEST_F(EntitiesTest, OnlyATemporaryOneIsFreedSomeTimeAfterItsLastView) {
  EntityComponent& lone = tree->Add(EntityID::New(), {}, {});
  const std::weak_ptr<DataComposition> kept = lone.Composition();
  tree->Remove(lone.ID());
  const auto removed = [&] {
    EntityComponent& copy = tree->AddTemporary({});
    const std::weak_ptr<DataComposition> composition = copy.Composition();
    tree->Remove(copy.ID());
    return composition;
  };
  const auto first = removed();
  // This pointer plays the part of the last view. While it is held, an advance of 60 frees
  // nothing. Once it is dropped, the first composition is gone after another temporary entity has
  // come and gone, while that newer one, for which no time has passed, is still kept.
  DataCompositionPtr shown = first.lock();
  for (const bool isShown : {true, false}) {
    Clock::Main().Advance(60);
    RunFrame();
    if (!isShown) shown = nullptr;
    const auto next = removed();
    EXPECT_EQ(first.expired(), !isShown);
    EXPECT_FALSE(next.expired() || kept.expired());
  }
}

TEST_F(EntitiesTest, TheChildrenOfAnUnknownEntityAreLeftOut) {
  const EntityID top = EntityID::New();
  // The top entity has no name or attributes yet, so it is unintroduced. It is kept, its child is
  // not, and a single complaint tells of it.
  const PlainEntities built({.entityID = top, .children = {{.entityID = EntityID::New(), .parentID = top}}});
  EXPECT_EQ(built.All().size(), 1u);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("Unintroduced entity")));
}

}  // namespace
}  // namespace client::ui
