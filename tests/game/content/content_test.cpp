/*
 * Guards the table of archetypes and the pieces built from it. The Content tests read the shared
 * table alone: its order, its groups, the rules that tie attributes together and the worth of
 * cards for computer players. The BuiltContent tests build pieces into a match and check their
 * owner, their abilities and how their attributes relate to the archetype they come from.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/attributes/core_attributes.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/content/archetype_ids.h"
#include "game/content/kavon_archetypes.h"
#include "game/match/kavon_match.h"
#include "game/register.h"
#include "runtime/loop.h"

namespace game {
namespace {

using namespace archetypes;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

const KavonArchetypes& content() { return KavonArchetypes::Instance(); }

TEST(Content, StandsInOneOrder) {
  // Positions count from 0, so with 119 entries the last one stands at 118. Inserting a piece
  // shifts all later ones and makes the first family behind it fail here.
  const auto& all = content().All();
  EXPECT_EQ(all.size(), 119);
  // The first piece of each family, and the last of all.
  for (const auto& [position, id] : {std::pair{0, SkerraDynastiesArchetype},
                                     {7, ArtificerLeader},
                                     {12, MenderArchetype},
                                     {18, FoxSweepFox},
                                     {21, HomeBootsRabbit},
                                     {41, AmbushGuardMouse},
                                     {52, AmbushRabbit},
                                     {56, DominanceFox},
                                     {60, TorchHammerFox},
                                     {75, VornboticRandomTrait},
                                     {76, RandomVornbotEasy},
                                     {80, MechanicalOstrelArchetype},
                                     {89, ElectricSkerraArchetype},
                                     {98, AutomatedAllianceArchetype},
                                     {107, WendbotArchetype},
                                     {118, WendbotMenderArchetype}}) {
    EXPECT_EQ(all.begin()[position].first, id) << position;
  }
}

TEST(Content, IsGroupedForEachAutomatedOpponent) {
  // The sizes agree with the positions checked above: MechanicalOstrel starts at 80 and
  // ElectricSkerra at 89, which makes 9, and Wendbot runs from 107 to 118, which makes 12.
  const auto groups = content().TickwellArchetypes();
  std::vector<std::pair<Factions, std::size_t>> sizes;
  for (const auto& [faction, group] : groups) sizes.emplace_back(faction, group.size());
  EXPECT_THAT(sizes, ElementsAre(std::pair(Factions::MechanicalOstrel, 9), std::pair(Factions::ElectricSkerra, 9),
                                 std::pair(Factions::AutomatedAlliance, 9), std::pair(Factions::Wendbot, 12)));
}

// What the rule book says of whole families of cards, so that no row of a table can drop out of line.
TEST(Content, KeepsTheRulesOfItsFamilies) {
  std::map<Suits, int> quests;
  for (const auto& [id, piece] : content().All()) {
    const auto abilities = piece->GetAttributeValue(KavonAttributes::AbilityIDs, {});
    const bool crafted = std::ranges::count(abilities, abilities::CardCraftAbility) > 0;
    // Holds in both directions: a craftable card needs a cost and a type, and a piece with either
    // of them needs the craft ability.
    EXPECT_EQ(crafted, piece->HasAttribute(KavonAttributes::CraftCost)) << id.ToString();
    EXPECT_EQ(crafted, piece->HasAttribute(KavonAttributes::CraftingType)) << id.ToString();

    const auto picture = piece->GetAttributeValue(KavonAttributes::CardImage, "");
    // Quests are recognised by their picture's name. Each asks for two items, and there are five
    // in each of three suits; a quest with no suit would add a fourth group and fail.
    if (picture.find("_quest_") != picture.npos) {
      ++quests[piece->GetAttributeValue(KavonAttributes::Suit, Suits::Invalid)];
      EXPECT_THAT(piece->GetAttributeValue(KavonAttributes::ItemList, {}), SizeIs(2)) << picture;
    }
  }
  EXPECT_THAT(quests, ElementsAre(std::pair(Suits::Rabbit, 5), std::pair(Suits::Fox, 5), std::pair(Suits::Mouse, 5)));
}

TEST(Content, TellsComputerPlayersWhatACardIsWorth) {
  struct Case {
    ArchetypeID card;
    Factions faction;
    int worth;
  };
  for (const auto& [card, faction, worth] : {Case{RuleTallyBird, Factions::Wendrik, 0},
                                             {RuleTallyBird, Factions::OstrelBryx, 95},
                                             {WarriorTitheFox, Factions::VessaCult, 0},
                                             {SharedDrawRabbit, Factions::VessaCult, 75},
                                             {BrewPotFox, Factions::Wendrik, 80},
                                             {AmbushBird, Factions::Wendrik, 101}}) {
    const KavonArchetype& archetype = content().Get(card);
    // The worth is the card's base value plus the faction's own entry. Find gives null for a
    // faction without an entry, which then adds nothing. The same card can thus be worth 0 to one
    // faction and 95 to another.
    const auto forFactions = archetype.GetAttributeValue(KavonAttributes::PerFactionCardValue, {});
    const int* more = forFactions.Find(faction);
    EXPECT_EQ(archetype.GetAttributeValue(KavonAttributes::CardValue, 0) + (more ? *more : 0), worth);
  }
}

class BuiltContent : public testing::Test {
 protected:
  // Runs once, before the first fixture of the suite is made, so the registration is in place when
  // pieces are built.
  static void SetUpTestSuite() { RegisterGame(); }

  Entity& Build(const ArchetypeID& id) { return content().Get(id).Build(match, &player, hand); }

  // The order of these members matters: the player and the hand are created in the match, and the
  // loop, declared first, is destroyed last.
  Loop loop{Clock::Kind::Simulated};
  KavonMatch match;
  PlayerEntity& player = Create<PlayerEntity>(match, AccountID::New(), "Ann");
  Entity& hand = Create<Entity>(match, "Hand");
};

TEST_F(BuiltContent, BringsItsAbilitiesInOrder) {
  Entity& card = Build(HitWardBird);
  EXPECT_THAT(hand.Children(), ElementsAre(&card));
  EXPECT_EQ(card.owningPlayer, &player);

  // The abilities hang below a holder that is the card's first child. The holder has no owner, but
  // each ability belongs to the card's player.
  const Entity& holder = *card.Children().at(0);
  EXPECT_EQ(holder.name, "Abilities");
  EXPECT_EQ(holder.owningPlayer, nullptr);
  std::vector<AbilityID> ids;
  for (const Entity* ability : holder.Children()) {
    EXPECT_EQ(ability->owningPlayer, &player);
    ids.push_back(dynamic_cast<const AbilityDefinition&>(*ability).GetAbilityID());
  }
  EXPECT_THAT(ids, ElementsAre(abilities::HitguardAbility, abilities::CardCraftAbility));

  // A card without abilities still gets its holder, only an empty one.
  EXPECT_THAT(Build(AmbushFox).Children().at(0)->Children(), IsEmpty());
}

TEST_F(BuiltContent, ReadsWhatItDoesNotChange) {
  Entity& changed = Build(AmbushFox);
  Entity& other = Build(AmbushFox);
  EXPECT_EQ(changed.GetAttributeValue(KavonAttributes::Suit), Suits::Fox);
  // Setting a value on one piece stays with that piece: a second one built from the same
  // archetype, and the archetype itself, keep the fox suit.
  changed.SetAttribute(KavonAttributes::Suit, Suits::Mouse);
  EXPECT_EQ(other.GetAttributeValue(KavonAttributes::Suit), Suits::Fox);
  EXPECT_EQ(content().Get(AmbushFox).GetAttributeValue(KavonAttributes::Suit), Suits::Fox);
  EXPECT_EQ(changed.GetAttributeValue(KavonAttributes::ArchID), AmbushFox);
}

}  // namespace
}  // namespace game
