/*
 * Covers what belongs to the decree faction's seat outside its turn: the set-up, the tables for
 * roosts, the leaders' powers, the viziers and the check of decree additions. The set-up cases
 * begin their own match, while the others use Lead and put questions directly to the player
 * entity. Two of them save and reload to see whether the viziers are recognised again.
 */
#include "game/factions/skerra/skerra_test.h"

namespace game {
namespace {

using enum DecreeTypes;
using SkerraSeat = SkerraTest;

TEST_F(SkerraSeat, SettlesOppositeTheKeepAndChoosesALeader) {
  Watch({"PostSkerraBirdsPlaced", "LeaderSelection", "PostLeaderSelected", "PostSkerraSetup"});
  Start({Ostrel, Skerra});
  PlayUntil("ChooseLeader");
  Reload();
  EXPECT_EQ(match->playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation), 11);
  EXPECT_NE(RoostIn(Node(8)), nullptr);
  EXPECT_EQ(Warriors(Skerra, Node(8)), 6);
  EXPECT_EQ(Node(8).GetRulingFaction(), Skerra);
  EXPECT_EQ(Seat().warriorArea->Children().size(), 14);
  EXPECT_EQ(Seat().roosts->Children().size(), 6);
  EXPECT_EQ(ButtonCount(), 4);

  ChooseButton(1);
  EXPECT_THAT(Column(Battle).Children(), ElementsAre(Seat().vizierOne));
  EXPECT_THAT(Column(Recruit).Children(), ElementsAre(Seat().vizierTwo));
  EXPECT_THAT(Log(), Contains("The Rallier leads the dynasties, with viziers in Battle and Recruit."));
  // LeaderSelection is told twice because the reload happens while that question is open.
  EXPECT_THAT(Events(), ElementsAre("PostSkerraBirdsPlaced", "LeaderSelection", "LeaderSelection", "PostLeaderSelected",
                                    "PostSkerraSetup"));
}

TEST_F(SkerraSeat, ChoosesACornerWhereThereIsNoKeepAndPlacesTheWarriorsThatExist) {
  const auto settings = Settings({Skerra, Factions::FenlowAlliance});
  settings->GetPlayerInitData(Skerra)->skerraStartingWarriors = 25;
  Start(settings);
  ASSERT_TRUE(IsAt("ChooseStarting"));
  EXPECT_THAT(Clearings(Offered()), ElementsAre(0, 2, 8, 11));
  Choose(Node(2));
  EXPECT_NE(RoostIn(Node(2)), nullptr);
  // 25 warriors are asked for, but the supply holds 20.
  EXPECT_EQ(Warriors(Skerra, Node(2)), 20);
}

TEST_F(SkerraSeat, RoostsOnTheBoardGivePointsAndCards) {
  Lead(archetypes::WreckerLeader);
  // Both tables are indexed by the number of roosts less one, starting with the roost from the
  // set-up. Six more are placed in clearings 1 to 6; with the seventh none is left to add, hence
  // the condition in the loop.
  const int points[] = {0, 1, 2, 3, 4, 4, 5};
  const int draws[] = {0, 0, 1, 1, 1, 2, 2};
  for (int roosts = 1; roosts <= 7; ++roosts) {
    EXPECT_EQ(ISkerraPlayerPropertiesUtils::GetRoostPoints(Seat()), points[roosts - 1]) << roosts;
    EXPECT_EQ(Seat().AdditionalDraws(), draws[roosts - 1]) << roosts;
    if (roosts < 7) PutRoost(roosts);
  }
  Clear(Node(1));
  EXPECT_EQ(ISkerraPlayerPropertiesUtils::GetRoostPoints(Seat()), 4);
}

TEST_F(SkerraSeat, EachLeaderHasOnePower) {
  const struct {
    ArchetypeID leader;
    int craftingVP, recruits, extraHits;
  } cases[] = {{archetypes::ArtificerLeader, 3, 1, 0},
               {archetypes::RallierLeader, 1, 2, 0},
               {archetypes::VanguardLeader, 1, 1, 1},
               {archetypes::WreckerLeader, 1, 1, 0}};
  for (const auto& [leader, craftingVP, recruits, extraHits] : cases) {
    Lead(leader);
    EXPECT_EQ(Seat().GetCraftingVP(PutCard(archetypes::CoinJarRabbit, *Seat().hand)), craftingVP);
    EXPECT_EQ(Seat().GetNumberToRecruit(), recruits);
    // The bonus needs all three conditions: the Vanguard, the attacking side and a second argument
    // above 0. The next two lines drop one of them each.
    EXPECT_EQ(Seat().GetExtraHits(/*isAttacker=*/true, 1).hits, extraHits);
    EXPECT_EQ(Seat().GetExtraHits(/*isAttacker=*/true, 0).hits, 0);
    EXPECT_EQ(Seat().GetExtraHits(/*isAttacker=*/false, 1).hits, 0);
  }
}

TEST_F(SkerraSeat, KnowsItsOwnViziersAmongThoseOfAScenarioAfterAReload) {
  Lead(archetypes::WreckerLeader, [](auto& seat) { seat.skerraStartingViziers = {Recruit, Move}; });
  const EntityID one = Seat().vizierOne->entityID;
  const EntityID two = Seat().vizierTwo->entityID;
  AskAgain();
  Reload();
  EXPECT_EQ(Seat().DecreeCards().size(), 4);
  EXPECT_EQ(Seat().vizierOne, &Find(one));
  EXPECT_EQ(Seat().vizierTwo, &Find(two));
}

TEST_F(SkerraSeat, FindsItsViziersInASaveThatDoesNotNameThem) {
  Lead(archetypes::WreckerLeader);
  // Emptied before the reload, so that loading has to find the viziers by the cards in the
  // columns: the one in Move is the first, the one in Build the second.
  Seat().SetAttribute(KavonAttributes::Viziers, std::vector<EntityID>());
  AskAgain();
  Reload();
  EXPECT_THAT(Column(Move).Children(), ElementsAre(Seat().vizierOne));
  EXPECT_THAT(Column(Build).Children(), ElementsAre(Seat().vizierTwo));
}

TEST_F(SkerraSeat, TellsWhichAdditionsCouldNotBeResolved) {
  Lead(archetypes::WreckerLeader);
  JumpTo(Skerra);
  Entity& fox = Decree(Battle, Fox);
  Entity& bird = Decree(Battle, Bird);
  const auto bad = [&](DecreeTypes column) {
    // Asks about a single column at a time. The result must have an entry for it even when nothing
    // is bad, since at() throws for a missing key.
    return Seat().GetBadDecreeAssignments({{column, {&fox, &bird}}}).at(column);
  };
  EXPECT_THAT(bad(Battle), ElementsAre(&fox, &bird));
  PutWarriors(Ostrel, 1, Node(8));
  // The enemy in rabbit clearing 8 gives the bird, which fits any suit, a battle. The fox still
  // has none.
  EXPECT_THAT(bad(Battle), ElementsAre(&fox));

  EXPECT_THAT(bad(Move), ElementsAre(&fox));
  PutRoost(10);  // no warrior stands there yet
  // A roost in 10 is enough to clear the fox for Move as well as for Recruit, so the check looks
  // beyond where the warriors stand now.
  EXPECT_THAT(bad(Move), IsEmpty());
  EXPECT_THAT(bad(Recruit), IsEmpty());
}

}  // namespace
}  // namespace game
