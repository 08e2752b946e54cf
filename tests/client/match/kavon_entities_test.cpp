/*
 * Builds small entity trees by hand, without a match or a HUD, and checks what the client's model
 * derives from names, attributes and parents. EntityModel holds one tree; its helpers add entities
 * and change single attributes, and the tests read the data objects attached to them. Those are
 * mostly fetched once and read again after a change, so they must follow the tree. Versions are
 * compared before and after, because a reader can tell from them that something has changed. The
 * last test needs no tree and reads match options alone.
 */
#include "client/match/model/kavon_entities.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/match/data/card_description.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/player_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/data/selection_filters.h"
#include "client/match/data/template_lookup.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/nodes/answer_writer.h"
#include "client/match/nodes/node_factory.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/match_state.h"
#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/register.h"
#include "game/setup/standard_decks.h"

namespace client::match {
namespace {

namespace Its = KavonAttributes;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;
using testing::UnorderedElementsAre;

using Fill = std::function<void(MutableAttributes&)>;

class EntityModel : public testing::Test {
 protected:
  // Called by the initializer of tree, so the game is registered before the first entity comes
  // into being.
  static SerializedEntity playmat() {
    RegisterGame();
    return {.entityID = EntityID::New(),
            .entityName = "KavonPlaymat",
            .attributes = std::make_shared<ReadOnlyAttributes>()};
  }

  // Works in two steps: Add puts a bare entity in the tree, and Introduce gives it its name and
  // attributes. Without a parent it goes below the playmat. Each call passes a new account, so two
  // players never share one.
  EntityComponent& add(EntityComponent* parent, const std::string& name, const Fill& fill = [](auto&) {}) {
    MutableAttributes attributes;
    fill(attributes);
    const EntityID id = tree.Add(EntityID::New(), AccountID::New(), (parent ? parent : tree.Playmat())->ID()).ID();
    return tree.Introduce(id, name, attributes);
  }
  EntityComponent& addPlayer(Factions faction, int seat) {
    return add(nullptr, "SomePlayer", [&](auto& it) {
      it.SetAttribute(Its::Faction, faction);
      it.SetAttribute(Its::Index, seat);
    });
  }
  // ModifyAttribute takes a single stored attribute, so the value is first put into a set of its
  // own and its only entry is handed on. The key decides the type that the value is converted to.
  template <class V>
  static void set(EntityComponent& entity, const AttributeDefinition<V>& key, auto value) {
    MutableAttributes one;
    one.SetAttribute(key, value);
    entity.ModifyAttribute(*one.begin());
  }
  static std::vector<std::string> flavorsOf(const EntityComponent& entity) {
    const auto& flavors = entity.GetOne<TemplateLookupData>().Flavors();
    return {flavors.begin(), flavors.end()};
  }

  KavonEntities tree{playmat()};
};

TEST_F(EntityModel, TheNameTellsTheKind) {
  using Kind = KavonEntityFlags;
  // An ability ID changes the kind only where the name gives none: the last two rows turn from
  // None to Ability, while UndoAbility stays a PlayArea. Case matters, as "player" shows beside
  // "WendbotPlayer", and the longer "BoardNode_3" must not be taken for a Board.
  const struct {
    const char* name;
    Kind kind, withAbilityID;
  } cases[] = {
      {"BoardNode_3", Kind::BoardNode, Kind::BoardNode},
      {"Board", Kind::Board, Kind::Board},
      {"WendbotPlayer", Kind::Player, Kind::Player},
      {"Playable", Kind::Card, Kind::Card},
      {"Wendrik", Kind::Pawn, Kind::Pawn},
      {"Satchel", Kind::ItemArea, Kind::ItemArea},
      {"UndoAbility", Kind::PlayArea, Kind::PlayArea},
      {"AISelectionAttrsEnt", Kind::None, Kind::Ability},
      {"player", Kind::None, Kind::Ability},
  };
  for (const auto& [name, kind, withAbilityID] : cases) {
    EXPECT_EQ(Classify(add(nullptr, name)), kind) << name;
    const Fill ability = [](auto& it) { it.SetAttribute(CoreAttributes::AbilityIDAttribute, AbilityID::New()); };
    EXPECT_EQ(Classify(add(nullptr, name, ability)), withAbilityID) << name;
  }
}

TEST_F(EntityModel, PlayersStandInTheOrderOfTheirSeatsAndOnlyOnce) {
  // The seats arrive as 3, 1, 2, 0, so neither the order of adding nor its reverse gives the
  // expected list.
  EntityComponent& three = addPlayer(Factions::VessaCult, 3);
  EntityComponent& one = addPlayer(Factions::Wendrik, 1);
  EXPECT_EQ(tree.GetPlayerByIndex(2), nullptr);
  EntityComponent& two = addPlayer(Factions::EbblingCompany, 2);
  EntityComponent& zero = addPlayer(Factions::OstrelBryx, 0);
  EntityComponent& hand = add(&one, "Hand");
  // Introduces the same player again with a copy of its own attributes. It must neither appear
  // twice nor lose the hand added before.
  tree.Introduce(one.ID(), "SomePlayer", ReadOnlyAttributes(one.Attributes()));

  EXPECT_THAT(tree.AllPlayers(), ElementsAre(&zero, &one, &two, &three));
  EXPECT_EQ(tree.GetPlayerPile(Factions::Wendrik, "Hand"), &hand);
  // Seat 0 is taken but has no hand, which gives null and not an error.
  EXPECT_EQ(tree.GetPlayerPile(0, "Hand"), nullptr);
  // The card lies in the hand and the hand belongs to the player, so the search has to climb two
  // levels.
  EXPECT_EQ(GetParentPlayer(add(&hand, "Playable")), &one);
  EXPECT_EQ(tree.GetActiveLocalPlayer(), &zero) << "nobody holds the device";
  // Only Ebbling Company sells services, so the prices hang on the faction and not on being a
  // player.
  EXPECT_TRUE(two.Has<ServicePricesData>());
  EXPECT_FALSE(one.Has<ServicePricesData>());
}

TEST_F(EntityModel, ACopyLooksLikeItsEntityAndRefersToIt) {
  const EntityComponent& warrior = add(nullptr, "Warrior", [](auto& it) {
    it.SetAttribute(Its::PieceType, PieceTypes::Warrior);
    it.SetAttribute(Its::Faction, Factions::OstrelBryx);
    // "OstrelBryx" is both a tag and the faction, yet it may appear only once among the flavours
    // of the copy.
    it.SetAttribute(Its::VFXTags, std::vector<std::string>{"Snow", "OstrelBryx"});
  });
  const EntityComponent& copy = tree.CreateTemporaryEntity("Warrior", warrior);
  EXPECT_THAT(flavorsOf(copy), UnorderedElementsAre("Introduced", "Warrior", "OstrelBryx", "Snow"));
  // The copy has an ID of its own; RealID leads back to the entity it was made from.
  EXPECT_EQ(RealID(copy), warrior.ID());
  EXPECT_EQ(copy.Parent(), nullptr);
}

// A copy may have the name of a player or of the board, and is freed long before the tree.
TEST_F(EntityModel, ACopyTakesNobodysPlace) {
  EntityComponent& player = addPlayer(Factions::OstrelBryx, 0);
  EntityComponent& board = add(nullptr, "Board");
  for (const EntityComponent* each : {&player, &board}) tree.CreateTemporaryEntity(each->EntityName(), *each);
  EXPECT_THAT(tree.AllPlayers(), ElementsAre(&player));
  EXPECT_EQ(tree.Board(), &board);
}

TEST_F(EntityModel, TheFlavoursOfACardFollowItsAttributesAndAbilities) {
  EntityComponent& card = add(nullptr, "Playable", [](auto& it) {
    it.SetAttribute(Its::CraftingType, CraftingTypes::Persistent);
    it.SetAttribute(Its::ArchID, StandardDecks::WendriksDeck[0]);
    it.SetAttribute(CoreAttributes::Name, std::make_shared<LocalizableText>("card.name"));
  });
  // "Persistent" and "card.name" come from the attributes set above, the type of crafting and the
  // key of the name.
  EXPECT_THAT(flavorsOf(card), UnorderedElementsAre("Introduced", "Card", "Persistent", "card.name", "Identity"));

  EntityComponent& abilities = add(&card, "Abilities");
  const auto addAbility = [&](AbilityTypes type) -> auto& {
    return add(&abilities, "Some", [&](auto& it) {
      it.SetAttribute(CoreAttributes::AbilityIDAttribute, AbilityID::New());
      it.SetAttribute(Its::AbilityType, type);
    });
  };
  // This kind of ability gets a flavour of its own but does not make the card an activated one.
  // The one added next, for Birdsong, does.
  EXPECT_THAT(flavorsOf(addAbility(AbilityTypes::DaylightHandActivated)), Contains("WendrikSpecial"));
  EXPECT_THAT(flavorsOf(card), Not(Contains("Activated")));
  addAbility(AbilityTypes::BirdsongActivated);
  set(card, Its::Suit, Suits::Fox);
  // The suit was set after the card was introduced, so flavours are not fixed at that moment.
  EXPECT_THAT(flavorsOf(card), testing::IsSupersetOf({"Activated", "Fox"}));
}

TEST_F(EntityModel, ACardReadsByWhoHoldsItAndWhoLooks) {
  using enum Factions;
  EntityComponent& wanderersHand = add(&addPlayer(Wendrik, 0), "Hand");
  EntityComponent& skerra = addPlayer(SkerraDynasties, 1);
  EntityComponent& leaders = add(&skerra, "ActiveLeader");
  const auto card = [&](EntityComponent* pile, CardTrait trait) -> const auto& {
    return add(pile, "Playable",
               [&](auto& it) {
                 it.SetAttribute(Its::GameText, std::make_shared<LocalizableText>("text"));
                 it.SetAttribute(Its::CardTraits, std::vector{trait});
               })
        .template GetOne<CardDescriptionFromAttribute>();
  };
  // The holder decides before the reader: in Wendrik's hand the card keeps his text even for
  // Ostrel Bryx, and in the Skerra hand it keeps the plain one even for Wendrik. Only without a
  // holder does the reader's faction count, and SecondWendrik then reads like Wendrik.
  EXPECT_EQ(card(&wanderersHand, CardTrait::DominanceCard).GetKeyForFaction(OstrelBryx), "text.override.wendrik");
  EXPECT_EQ(card(&add(&skerra, "Hand"), CardTrait::DominanceCard).GetKeyForFaction(Wendrik), "text");
  EXPECT_EQ(card(nullptr, CardTrait::DominanceCard).GetKeyForFaction(SecondWendrik), "text.override.wendrik");

  const auto& item = card(nullptr, CardTrait::GrantVP);
  EXPECT_EQ(item.GetKeyForFaction(SkerraDynasties), "text");
  // The leader lies in another pile and the item is not touched, yet its version has to change, or
  // a label would keep the old text.
  const auto withoutLeader = item.Version();
  EntityComponent& leader = add(&leaders, "Playable", [](auto& it) { it.SetAttribute(Its::CardImage, "Rallier"); });
  EXPECT_NE(item.Version(), withoutLeader);
  // The override depends on which leader is active: it appears with the first one and goes away
  // once the leader's ArchID becomes the Artificer's.
  EXPECT_EQ(item.GetKeyForFaction(SkerraDynasties), "text.override.skerra");
  EXPECT_EQ(skerra.GetOne<PlayerImageData>().ImageName(), "SkerraDynasties_Rallier");
  set(leader, Its::ArchID, archetypes::ArtificerLeader);
  EXPECT_EQ(item.GetKeyForFaction(SkerraDynasties), "text");
}

TEST_F(EntityModel, ATrackDrawsForItsOpenSlots) {
  EntityComponent& pile = add(nullptr, "Roosts");
  const auto& track = pile.GetOne<TrackInfoData>();
  // Without track information there is no maximum, told as -1, and the draw rate is the basic 1.
  EXPECT_EQ(track.MaxCount(), -1);
  EXPECT_EQ(track.TotalDrawRate(), 1);
  set(pile, Its::TrackInfo, std::vector<TrackPositionInfo>{{0, 0, 0}, {1, 1, 2}, {2, 3, 4}});
  // Adding a piece covers a slot and so changes the draw rate, which is why it must change the
  // version too.
  const auto before = track.Version();
  add(&pile, "Roost");
  EXPECT_NE(track.Version(), before);
  // One piece covers the last of three slots. The two open ones give 0 and 2, and with the basic 1
  // that makes 3.
  EXPECT_EQ(track.TotalDrawRate(), 3);
  // The slots are numbered 0 to 2, so 3 lies past the end and answers with a cost of -1 instead of
  // failing.
  EXPECT_EQ(track.GetTrackInfoForSlot(3).cost, -1);
}

TEST_F(EntityModel, TheListOfItemsNoticesEveryChangeAndNothingElse) {
  EntityComponent& player = addPlayer(Factions::Wendrik, 0);
  const auto& items = player.GetOne<AllItemsData>();
  EntityComponent *satchel = nullptr, *bags = nullptr, *sack = nullptr, *boot = nullptr;
  // The steps build on one another and must run in this order, since later ones use the pointers
  // that earlier ones fill. The bare boot is not counted until it has its name, which takes the
  // count from 1 to 2. Moving the sack to the playmat takes it away from the player and brings the
  // count back to 1.
  const struct {
    std::function<void()> change;
    std::size_t count;
  } steps[] = {
      {[&] { satchel = &add(&player, "Satchel"), bags = &add(&player, "BagArea"); }, 0},
      {[&] { sack = &add(satchel, "KavonItem"); }, 1},
      {[&] { set(*sack, Its::StatusList, std::vector{Statuses::Exhausted}); }, 1},
      {[&] { bags->AddChild(*sack); }, 1},
      {[&] { boot = &tree.Add(EntityID::New(), {}, satchel->ID()); }, 1},
      {[&] { tree.Introduce(boot->ID(), "KavonItem", {}); }, 2},
      {[&] { tree.Playmat()->AddChild(*sack); }, 1},
  };
  for (const auto& [change, count] : steps) {
    const auto before = items.Version();
    // Two readings with no change between them must agree; otherwise a version that rises at each
    // reading would pass the check below.
    ASSERT_EQ(items.Version(), before);
    change();
    EXPECT_NE(items.Version(), before);
    EXPECT_EQ(items.AllItems().size(), count);
  }
}

TEST_F(EntityModel, WhoOnlyProtectsTheDefenderIsNotInTheBattle) {
  const AccountID instigator = addPlayer(Factions::Wendrik, 0).OwningPlayerID();
  const AccountID warden = addPlayer(Factions::SecondWendrik, 1).OwningPlayerID();
  const auto& battle = tree.Playmat()->GetOne<CombatInfoData>();
  // Before any details are set there is no battle and no attacker, and an empty account is not
  // taken for a fighter.
  EXPECT_FALSE(battle.InBattle() || battle.Attacker() || battle.IsPlayerInBattle({}));
  set(*tree.Playmat(), Its::CombatDetails,
      std::make_shared<CombatInfo>(CombatInfo{.alliedDefender = warden, .combatInstigator = instigator, .phase = 10}));
  EXPECT_TRUE(battle.InBattle() && battle.IsPlayerInBattle(instigator));
  // The warden is named in the details only as the allied defender, and that alone does not put a
  // player in the battle.
  EXPECT_FALSE(battle.IsPlayerInBattle(warden));
}

TEST_F(EntityModel, ALessonNarrowsAndForcesEachStep) {
  // The nodes need somewhere to write their answer. This writer drops it, because the test asks
  // the root itself whether it has responded.
  struct : IAnswerWriter {
    void WriteAnswer(Value) override {}
  } nobody;
  const EntityID first = EntityID::New(), second = EntityID::New(), other = EntityID::New();
  const auto step = std::make_shared<EntityListTargetInformation>();
  step->validTargets = {second, other};
  const auto request = std::make_shared<SelectionWithTargetsRequired>();
  // Choosing first leads to a step that takes second or other as its target, while other needs no
  // further step.
  request->targetMap = {{first, {step}}, {other, {}}};
  const auto root = MakeSelection(request, nobody);
  SelectionNode& below = *root->Children()[0];
  EntityComponent& entity = add(nullptr, "SelectionAttrsEnt");
  const auto& filters = tree.SelectionFilters()->GetOne<SelectionFiltersData>();

  set(entity, CoreAttributes::FilterIntChoice, -1);
  set(entity, CoreAttributes::FilterSelectionStepOne, EntityID::Empty);
  // -1 and the empty ID stand for no filter, so setting them must not switch anything on.
  EXPECT_FALSE(filters.FiltersActive() || filters.AutoSelectActive() || filters.AutoSelectIfNeeded(*root));

  set(entity, CoreAttributes::FilterSelectionStepTwo, second);
  // The filter for step two narrows only the node below. The root stays free, and cancelling is
  // barred only where the lesson has narrowed the choice.
  EXPECT_TRUE(filters.CanSelect(other, *root) && filters.CanCancel(*root) && filters.CanSelect(second, below));
  EXPECT_FALSE(filters.CanSelect(other, below) || filters.CanCancel(below));
  set(entity, CoreAttributes::FilterDone, false);
  // With FilterDone present but false, the root cannot be cancelled either, though the player need
  // not advance yet.
  EXPECT_FALSE(filters.CanCancel(*root) || filters.MustAdvance());
  set(entity, CoreAttributes::FilterDone, true);
  // Once the lesson demands that the player is done, even the target it had allowed before is
  // closed.
  EXPECT_FALSE(filters.CanSelect(second, below));

  set(entity, CoreAttributes::ForceSelectionStepOne, first);
  // Only step one is forced so far, so the root selects by itself and the node below waits.
  EXPECT_TRUE(filters.AutoSelectIfNeeded(*root));
  EXPECT_FALSE(filters.AutoSelectIfNeeded(below));
  set(entity, CoreAttributes::ForceSelectionStepTwo, second);
  // The forced first choice has moved the root on to its target step, which Current returns.
  // Forcing second there completes the request, and the response goes out.
  EXPECT_TRUE(filters.AutoSelectIfNeeded(root->Current()));
  EXPECT_TRUE(root->ResponseSent());
}

TEST(GameOptions, AreReadLetterByLetterButForTheMap) {
  using Options = OrderedMap<std::string, std::string>;
  // With no options at all, the match is not cooperative and not offline, and the map is Fall.
  const GameOptionsData none{Options()};
  EXPECT_TRUE(!none.IsCoop && !none.IsOfflineMatch() && none.MapType == MapLayout::Fall);
  // Only the exact word "false" switches cooperation off, so "FALSE" counts as on. The map is
  // matched without regard to case, so "winter" still gives Winter.
  const GameOptionsData odd(Options{{"CooperativeMode", "FALSE"}, {"ChosenMap", "winter"}, {"matchType", "Live"}});
  EXPECT_TRUE(odd.IsCoop && odd.IsLive() && odd.MapType == MapLayout::Winter);
  EXPECT_FALSE(odd.MaySaveAndExit());
  EXPECT_FALSE(GameOptionsData(Options{{"CooperativeMode", "false"}}).IsCoop);
}

}  // namespace
}  // namespace client::match
