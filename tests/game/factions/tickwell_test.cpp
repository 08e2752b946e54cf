/*
 * Checks how the automated opponents settle their configuration, tell friend from foe, lose pieces
 * and turn the board into points and hits. Except in the cooperative test, a match starts through
 * Bot, which writes the configuration into the seat's settings before the match begins. The tests
 * then move pieces straight onto the board and ask the player object or free functions for
 * results, so few whole turns are played. After a Reload the player is fetched again, because what
 * counts is the state rebuilt from the saved match.
 */
#include "game/cheat_utils.h"
#include "game/content/archetype_ids.h"
#include "game/factions/faction_seat_test.h"
#include "game/factions/tickwell/automated_alliance_player.h"
#include "game/factions/tickwell/electric_skerra_player.h"
#include "game/factions/tickwell/mechanical_mind.h"
#include "game/factions/tickwell/mechanical_ostrel_player.h"
#include "game/factions/tickwell/wendbot_player.h"
#include "game/factions/tracks.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

using namespace archetypes;
using enum Factions;
using testing::Contains;
using testing::SizeIs;

class TickwellTest : public FactionSeatTest {
 protected:
  // Begins a match of an automated opponent against the cult, whose turn it is.
  template <class T>
  T& Bot(Factions faction, ArchetypeID level = {}, std::vector<ArchetypeID> traits = {}, ArchetypeID character = {}) {
    // Seat 1 is the opponent, as the cult is named first. The configuration must be in the
    // settings before Begin, which starts the match from them.
    auto settings = Settings({VessaCult, faction});
    auto& config = settings->kavonPlayers[1]->tickwellConfig = Make<TickwellConfig>();
    config->difficulty = level;
    config->traits = std::move(traits);
    config->character = character;
    Begin(settings);
    return The<T>();
  }
};

// The request mixes one fixed trait with two random entries, and the result is read from the match
// data instead of the request, since the random entries are replaced there.
TEST_F(TickwellTest, ThePersonalityIsSettledOnceAndSurvivesAReload) {
  const std::vector chosen = {VornboticRandomTrait, WendbotRampage, VornboticRandomTrait};
  const std::vector rolled =
      Bot<VornboticPlayer>(Wendbot, RandomVornbotChallenging, chosen).tpMatchInitData->tickwellConfig->traits;
  // Rampage was second in the request but comes first here: fixed traits go ahead of the rolled
  // ones, and a roll repeats neither a fixed trait nor another roll.
  ASSERT_THAT(rolled, ElementsAre(WendbotRampage, testing::Ne(WendbotRampage), testing::Ne(WendbotRampage)));
  EXPECT_NE(rolled[1], rolled[2]);
  EXPECT_THAT(rolled, testing::IsSubsetOf({WendbotSeeker, WendbotRampage, WendbotDoubleAid, WendbotSharpshot}));

  Reload();
  VornboticPlayer& bot = The<VornboticPlayer>();
  // The random level that was asked for has been replaced by a concrete one, so the reloaded
  // player finds an ordinary difficulty card.
  EXPECT_EQ(ArchID(*bot.difficulty), WendbotChallenging);
  EXPECT_EQ(bot.GetDifficulty(), VornbotDifficulty::Challenging);
  EXPECT_THAT(bot.traits, SizeIs(3));
  for (const ArchetypeID& trait : rolled) EXPECT_TRUE(bot.HasTickwellTrait(trait));
  EXPECT_EQ(bot.OrderCard(), nullptr);

  // Equal settings roll equal traits. The level left empty here becomes WendbotNormal, as the next
  // line checks.
  EXPECT_EQ(Bot<VornboticPlayer>(Wendbot, {}, chosen).tpMatchInitData->tickwellConfig->traits, rolled) << "same seed";
  EXPECT_EQ(ArchID(*The<VornboticPlayer>().difficulty), WendbotNormal);
  // Five random entries give only four traits, because there are four to draw from and none is
  // dealt twice.
  EXPECT_THAT(Bot<VornboticPlayer>(Wendbot, WendbotEasy, std::vector(5, VornboticRandomTrait)).traits, SizeIs(4));
}

// The same six counts are taken before and after cooperative mode is switched on, over an
// unchanged board, so differences come from who counts as an enemy.
TEST_F(TickwellTest, InACooperativeGameTheyAreNoEnemiesOfEachOther) {
  using namespace MechanicalMindUtils;
  Begin({VessaCult, MechanicalOstrel, AutomatedAlliance});
  Occupy(VessaCult, {0, 1});
  Occupy(AutomatedAlliance, {0});
  Occupy(MechanicalOstrel, {0, 0});
  Entity& sawmill = PlaceBuilding(MechanicalOstrel, BuildingTypes::Sawmill, Node(0));
  // A lambda, not a stored vector, so that the second call asks all the functions again under the
  // new mode.
  const auto counts = [&] {
    return std::vector{EnemyPiecesInClearing(AutomatedAlliance, Node(0)),
                       EnemyWarriorsInClearing(AutomatedAlliance, Node(0)),
                       BuildingsAndTokensOfFactionInClearing(MechanicalOstrel, Node(0)),
                       EnemyBuildingsOfTargetPieceFactionInParentClearing(sawmill),
                       PiecesOfTargetPieceFactionInParentClearing(sawmill),
                       PiecesInClearing(Node(0))};
  };
  // Clearing 0 holds five pieces: one cult warrior, one of the Alliance, two Ostrel warriors and
  // the sawmill. For the Alliance that makes 1 + 2 + 1 = 4 enemy pieces, 3 of them warriors; the
  // Ostrel's own pieces are 3.
  EXPECT_THAT(counts(), ElementsAre(4, 3, 1, 1, 3, 5));
  match->matchInitData->SetCooperativeMode(true);
  // Only the cult's warrior is still an enemy, and the sawmill drops out of both building counts.
  // The last two numbers stay, as they don't depend on enmity.
  EXPECT_THAT(counts(), ElementsAre(1, 1, 0, 0, 3, 5));

  EXPECT_TRUE(FactionOrder(&sawmill, &Player(VessaCult)) < 0);
  // A positive result prefers the first clearing. Clearings 0 and 1 now hold one enemy warrior
  // each, so the number breaks the tie; clearing 2 holds none and loses to 1. Without cooperative
  // mode the Ostrel pieces would already decide the first comparison.
  EXPECT_TRUE(AutomatedAlliancePlayer::RevoltClearingOrdering(&Node(0), &Node(1)) > 0) << "the lower number";
  EXPECT_TRUE(AutomatedAlliancePlayer::RevoltClearingOrdering(&Node(1), &Node(2)) > 0) << "more enemies";
}

// Five pieces stand in clearing 0: the keep, two buildings and two warriors. One hit takes a
// warrior, four leave only the keep, and a fifth takes that too. With the Sturdy trait the same
// five hits remove just three pieces, and the workshop goes before the sawmill.
TEST_F(TickwellTest, TheMechanicalOstrelLosesWhatItValuesLeast) {
  const struct {
    std::vector<ArchetypeID> traits;
    int hits;
    std::vector<std::string> left;
  } cases[] = {{{}, 1, {"Keep", "Sawmill", "Workshop", "Warrior"}},
               {{}, 4, {"Keep"}},
               {{}, 5, {}},
               {{MechanicalOstrelSturdy}, 5, {"Keep", "Sawmill"}}};
  for (const auto& [traits, hits, expected] : cases) {
    auto& bot = Bot<MechanicalOstrelPlayer>(MechanicalOstrel, {}, traits);
    ASSERT_THAT(bot.tokensArea->Children(), ElementsAre(bot.Keep())) << "no wood";
    bot.Keep()->MoveTo(Node(0));
    // Fox brings the sawmill and Rabbit the workshop. Placing them in this order matters, as the
    // names are compared in the order of the clearing's children.
    for (Suits order : {Suits::Fox, Suits::Rabbit}) {
      Deploy(*bot.SupplyForBuildingType(bot.BuildingTypeForOrderSuit(order)), 1, Node(0));
    }
    Deploy(*bot.warriorArea, 2, Node(0));
    EXPECT_EQ(Track(*bot.SupplyForBuildingType(BuildingTypes::Workshop)).Next().victoryPoints, 1);
    Hit(MechanicalOstrel, hits, VessaCult, 0);
    std::vector<std::string> left;
    for (const Entity* piece : Node(0).Children()) left.push_back(piece->name);
    EXPECT_EQ(left, expected) << hits;
  }
}

// The viziers are put into the decree by hand before the reload, so the new player object has to
// find them there and not where a fresh match would place them.
TEST_F(TickwellTest, TheElectricSkerraFindsItsViziersInTheDecree) {
  auto& before = Bot<ElectricSkerraPlayer>(ElectricSkerra);
  before.vizierOne->MoveTo(before.birdDecree);
  before.vizierTwo->MoveTo(before.birdDecree);
  Deploy(*before.roosts, 7, Node(0));
  Reload();
  auto& bot = The<ElectricSkerraPlayer>();
  EXPECT_THAT(bot.DecreeCards(), ElementsAre(bot.vizierOne, bot.vizierTwo));
  // Seven roosts on the map are worth 6 points.
  EXPECT_EQ(ISkerraPlayerPropertiesUtils::GetRoostPoints(bot), 6);

  EXPECT_EQ(bot.GetExtraHits(true, 1).hits, 0);
  bot.SetAttribute(KavonAttributes::ElectricSkerraExtraHit, true);
  EXPECT_EQ(bot.GetExtraHits(true, 1).fxName, "ElectricSkerraDamage");
  // With the attribute set, the extra hit still needs both true as the first argument and a second
  // one above zero. The sum checks both refusals at once.
  EXPECT_EQ(bot.GetExtraHits(true, 0).hits + bot.GetExtraHits(false, 1).hits, 0);
}

// Clearing 1 gets three cult warriors and clearing 2 stays empty, so the same track value can be
// compared with and without the deduction.
TEST_F(TickwellTest, TheAutomatedAllianceScoresLessUnderMartialLawAndAmbushes) {
  auto& bot = Bot<AutomatedAlliancePlayer>(AutomatedAlliance, AutomatedAllianceEasy, {AutomatedAllianceLookouts});
  Occupy(VessaCult, {1, 1, 1});
  // With no token placed yet there is nothing to deduct from, and the result stops at 0.
  EXPECT_EQ(bot.GetVPForSpreadingSympathy(Node(1)), 0) << "never below";
  Deploy(*bot.tokensArea, 5, Node(0));
  // With five tokens out the next one is worth 2, and the three warriors in clearing 1 take one
  // point off.
  EXPECT_EQ(bot.GetVPForSpreadingSympathy(Node(2)), 2);
  EXPECT_EQ(bot.GetVPForSpreadingSympathy(Node(1)), 1);
  EXPECT_EQ(bot.GetWarriorThresholdForOrganize(), 4);

  Fight(VessaCult, AutomatedAlliance, 1);
  EXPECT_EQ(bot.GetExtraHits(false, 1).fxName, "AutoAmbushDamage");
  // Clearing 1 has no sympathy, so a second argument of 0 gives nothing there. In clearing 0,
  // where the five tokens lie, the same call gives one hit.
  EXPECT_EQ(bot.GetExtraHits(false, 0).hits + bot.GetExtraHits(true, 1).hits, 0);
  Fight(VessaCult, AutomatedAlliance, 0);
  EXPECT_EQ(bot.GetExtraHits(false, 0).hits, 1);

  // A culprit without a card gives it a point.
  Run(bot.Outrage(Player(VessaCult), Node(0), false));
  EXPECT_EQ(VictoryPoints(bot), 1);
}

// Clearings 0, 5 and 7 share the base's suit and clearing 1 doesn't. The token in 0 falls to the
// hit first, so losing the base should cost just 5 and 7.
TEST_F(TickwellTest, WithABaseTheAutomatedAllianceLosesTheSympathyOfItsSuit) {
  auto& bot = Bot<AutomatedAlliancePlayer>(AutomatedAlliance);
  Entity* base = bot.GetBuildingForBoardNode(BuildingTypes::Base, Node(0));
  base->MoveTo(Node(0));
  for (int clearing : {0, 1, 5, 7}) Deploy(*bot.tokensArea, 1, Node(clearing));
  Hit(AutomatedAlliance, 1, VessaCult, 0);
  EXPECT_THAT(Indices(bot.SympatheticClearings()), ElementsAre(1, 5, 7)) << "sympathy falls before the base";

  // The removal records its changes beneath this entry, which is what makes it possible to reverse
  // the crackdown alone further down.
  UndoNode& step = match->CreateNewUndoEntry(Player(VessaCult)).node;
  EXPECT_THAT(Run(bot.RemoveThesePieces({base}, Player(VessaCult), false, true, &step)), Contains("log.crackdown"));
  EXPECT_THAT(Indices(bot.SympatheticClearings()), ElementsAre(1));

  // The node that has children of its own holds the tokens removed by the crackdown. Undoing it
  // returns 5 and 7 but not 0, whose token fell before this entry existed.
  const auto crackdown = std::ranges::find_if(step.Children(), [](Entity* node) { return !node->Children().empty(); });
  RunSteps([&] {
    return KavonUndoActions::GetActionForID(ActionUndoIDs::FenlowBaseDestroyed, dynamic_cast<UndoNode*>(*crackdown));
  });
  EXPECT_THAT(Indices(bot.SympatheticClearings()), ElementsAre(1, 5, 7));
}

// The strength in battle grows with the number of items, up to 3; at twelve items an extra hit
// comes instead of more strength.
TEST_F(TickwellTest, TheWendbotsBattleTrackFollowsItsUndamagedItems) {
  auto& bot = Bot<WendbotPlayer>(Wendbot, {}, {}, WendbotMenderArchetype);
  EXPECT_EQ(bot.WendrikArchetype(), WendbotMenderArchetype);
  EXPECT_THAT(bot.Wendrik()->GetAttributeValue(KavonAttributes::VFXTags, {}), ElementsAre("WendbotMender"));
  bot.Wendrik()->MoveTo(Node(0));

  const struct {
    int items, strength, extraHits;
  } cases[] = {{5, 1, 0}, {6, 2, 0}, {11, 3, 0}, {12, 3, 1}};
  // Items are only added between the cases and never taken away, so the cases have to stay in
  // rising order.
  for (const auto& [items, strength, extraHits] : cases) {
    while (std::ssize(bot.AllItems()) < items) Item(ItemTypes::Boot, *bot.satchel);
    RunSteps([&] { return bot.CheckForBattleTrackAddition(); });
    EXPECT_EQ(bot.BattleWarriorCount(Node(0), VessaCult), strength) << items;
    EXPECT_EQ(bot.GetExtraHits(true, strength).hits, extraHits) << items;
  }

  // Twelve fresh items and one exhausted sword make thirteen. The single hit takes the sword
  // first, and the twelve that remain keep three markers on the track; three more damaged leave
  // nine items and two markers.
  Entity* fresh = bot.satchel->Children().front();
  Entity& spent = Item(ItemTypes::Sword, *bot.satchel, {Statuses::Exhausted});
  Hit(Wendbot, 1, VessaCult, 0);
  EXPECT_TRUE(IsDamaged(spent));
  EXPECT_THAT(bot.battleTrack->Children(), SizeIs(3));
  RunSteps([&] { return bot.DamageThreeItems(&Player(VessaCult), false); });
  EXPECT_TRUE(IsDamaged(*fresh));
  EXPECT_THAT(bot.battleTrack->Children(), SizeIs(2));
  // More hits than there are items left: damage stops when nothing can be damaged any more, and
  // the track empties with it.
  Hit(Wendbot, 20, VessaCult, 0);
  EXPECT_THAT(bot.DamageableItems(), IsEmpty());
  EXPECT_THAT(bot.battleTrack->Children(), IsEmpty());
}

TEST_F(TickwellTest, CheatsChangeThePersonality) {
  auto& bot = Bot<VornboticPlayer>(Wendbot, WendbotEasy);
  Entity& zone = CheatUtils::GetZoneForString(bot, "personality");
  // The hand has no callback to run on creation, whereas the personality zone has one that makes a
  // new card take effect.
  EXPECT_FALSE(CheatUtils::GetOnCreateForZone(bot, *bot.hand));
  const auto add = [&](ArchetypeID content) -> Entity& {
    Entity& card = bot.CreateEntityFor(content, zone);
    CheatUtils::GetOnCreateForZone(bot, zone)(card);
    return card;
  };
  // The card leaves the zone before the callback runs, so the callback sees what remains; add
  // likewise runs its callback once the card is in place.
  const auto remove = [&](Entity& card) {
    card.MoveTo(nullptr);
    CheatUtils::GetOnRemoveForZone(bot, zone)(card);
  };

  Entity& trait = add(WendbotSeeker);
  Entity& level = add(WendbotNightmare);
  EXPECT_TRUE(bot.HasTickwellTrait(WendbotSeeker));
  EXPECT_EQ(bot.GetDifficulty(), VornbotDifficulty::Nightmare);
  // The level from the start was only covered by Nightmare: removing that brings Easy back, and
  // removing Easy as well leaves None.
  remove(level);
  EXPECT_EQ(bot.GetDifficulty(), VornbotDifficulty::Easy);
  remove(*bot.difficulty);
  EXPECT_EQ(bot.GetDifficulty(), VornbotDifficulty::None);
  remove(trait);
  EXPECT_FALSE(bot.HasTickwellTrait(WendbotSeeker));
}

}  // namespace
}  // namespace game
