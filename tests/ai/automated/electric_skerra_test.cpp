/*
 * Runs the turn of the electric skerra in pieces: a decree and a board are laid out, a phase is
 * started from its beginning or from a later point, and the army, roosts, battles and points are
 * compared. The decree drives all of it, since its columns decide where the bot recruits, moves
 * and battles, and a failure to recruit or build empties it in turmoil. The later tests cover
 * traits that change one of these steps.
 */
#include <fmt/format.h>

#include <cstdlib>
#include <tuple>

#include "ai/automated/script_test.h"
#include "game/factions/ostrel/ostrel_bryx_player.h"
#include "game/factions/tickwell/electric_skerra_player.h"

namespace ai {
namespace {

class ElectricSkerraScript : public ScriptTest<ElectricSkerraPlayer, Factions::ElectricSkerra> {
 protected:
  // Points in the turn that are handed to Daylight to start there. Beginning at the moves keeps
  // recruiting from changing the armies that a test has laid out.
  static constexpr int movesBegin = 320;
  static constexpr int buildingBegins = 340;

  // Adds cards to the decree, besides the two viziers.
  void AddToDecree(const std::vector<Suits>& cards) {
    for (Suits suit : cards) PutSuit(suit, Bot().DecreeFor(suit));
  }
  // Replaces the decree as a whole, viziers included, where AddToDecree leaves them in. Tests that
  // count cards in a column need this one.
  void SetDecree(const std::vector<Suits>& cards) {
    for (Entity* vizier : Bot().DecreeCards()) vizier->MoveTo(Bot());
    AddToDecree(cards);
  }
  void PutRoosts(const std::vector<int>& clearings) {
    for (int clearing : clearings) PutBuilding(ElectricSkerra, BuildingTypes::Roost, Node(clearing));
  }
  std::vector<int> Roosts() { return Clearings(Bot().GetActiveBuildings(BuildingTypes::Roost)); }
};

// SitDown is used because the real setup is wanted here, with its first roost and six warriors.
// The two roosts added make three, which bring 2 points, or 3 on Nightmare.
TEST_F(ElectricSkerraScript, ItsLevelSetsItsBirdCardsAndItsEveningPoints) {
  const std::tuple<ArchetypeID, std::size_t, int> cases[] = {{ElectricSkerraEasy, 1, 2},
                                                             {ElectricSkerraNormal, 2, 2},
                                                             {ElectricSkerraChallenging, 3, 2},
                                                             {ElectricSkerraNightmare, 3, 3}};
  for (const auto& [level, birds, points] : cases) {
    SitDown({level});
    EXPECT_EQ(Bot().birdDecree->Children().size(), birds);
    EXPECT_THAT(Army(), ElementsAre(Pair(Roosts().at(0), 6)));
    PutRoosts({5, 6});
    Evening();
    EXPECT_EQ(Points(ElectricSkerra), points);
  }
}

TEST_F(ElectricSkerraScript, TheOrderJoinsTheDecreeAndBringsBackALostRoost) {
  for (const auto& [order, clearing] : {std::pair(Fox, 7), {Bird, 2}}) {
    StartBare({});
    PutBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(0));
    const std::size_t cards = Bot().DecreeFor(order).Children().size();
    Birdsong(order);
    EXPECT_EQ(Bot().DecreeFor(order).Children().size(), cards + 1);
    EXPECT_THAT(Roosts(), ElementsAre(clearing));
    EXPECT_THAT(Army(), ElementsAre(Pair(clearing, 4)));
  }
}

// The three fox cards all recruit in 0, since an enemy stands there and none in 10. For the mouse
// 4 drops out because of its warrior, and 9 goes before 2. No roost serves the rabbit, yet all
// five cards remain.
TEST_F(ElectricSkerraScript, EachColumnRecruitsAtTheRoostWithTheMostEnemiesThenFewestWarriorsThenHighestNumber) {
  StartBare({});
  SetDecree({Fox, Fox, Fox, Mouse, Rabbit});
  PutRoosts({0, 10, 2, 4, 9});
  Put(OstrelBryx, {{0, 1}});
  Put(ElectricSkerra, {{4, 1}, {8, 1}});
  Daylight();
  EXPECT_THAT(Army(), ElementsAre(Pair(0, 3), Pair(4, 1), Pair(8, 1), Pair(9, 1)));
  EXPECT_EQ(Bot().DecreeCards().size(), 5u) << "no turmoil for the rabbit";
}

// Of five warriors two stay behind against two enemies and three against four, and the rest go to
// 4. A pair does not split up even where no enemy stands.
TEST_F(ElectricSkerraScript, MovesWhatItCanSpareToWhereNoRoostAndFewEnemiesAre) {
  const struct {
    int warriors, enemies;
    std::vector<std::pair<int, int>> army;
  } cases[] = {{5, 2, {{0, 2}, {4, 3}}}, {5, 4, {{0, 3}, {4, 2}}}, {2, 0, {{0, 2}}}};
  for (const auto& [warriors, enemies, army] : cases) {
    StartBare({});
    SetDecree({Fox, Fox});
    PutRoosts({0, 3});
    Put(ElectricSkerra, {{0, warriors}});
    Put(OstrelBryx, {{0, enemies}});
    Daylight(movesBegin);
    EXPECT_EQ(Army(), army);
  }
}

// With two fox cards against one mouse card, the extra hit brings OstrelBryx in clearing 0 from 3
// to 2. With one card each no column is the fullest, and all 3 remain. FenlowAlliance keeps its 3
// in both cases, as the mouse column never leads.
TEST_F(ElectricSkerraScript, EachColumnBattlesOnceAndTheFullestDealsAnExtraHit) {
  for (const auto& [decree, left] : {std::pair<std::vector<Suits>, int>({Fox, Fox, Mouse}, 2), {{Fox, Mouse}, 3}}) {
    StartBare({.others = {OstrelBryx, FenlowAlliance}});
    SetDecree(decree);
    PutRoosts({10});
    Put(ElectricSkerra, {{0, 1}, {10, 1}, {2, 1}, {4, 1}});
    Put(OstrelBryx, {{0, 3}, {10, 3}, {2, 3}, {4, 3}});
    Put(FenlowAlliance, {{0, 2}, {4, 3}});
    Daylight(movesBegin);
    EXPECT_THAT(battles, ElementsAre(Pair(0, OstrelBryx), Pair(4, FenlowAlliance)));
    EXPECT_EQ(Warriors(OstrelBryx, Node(0)), left);
    EXPECT_EQ(Warriors(FenlowAlliance, Node(4)), 3);
  }
}

TEST_F(ElectricSkerraScript, AMatchLeftInABattleFightsForEachColumnOnce) {
  StartBare({});
  SetDecree({Mouse, Rabbit, Bird});
  Put(ElectricSkerra, {{2, 1}, {3, 1}});
  Put(OstrelBryx, {{2, 2}, {3, 2}});
  // Gives the match a question in each battle at which it can be left and loaded again.
  LetDefend(OstrelBryx);
  Daylight(movesBegin);
  for (int battle = 0; battle < 3; ++battle) ReloadAndDecline();
  // Three columns make three battles, the bird choosing clearing 3 a second time. A battle fought
  // again after loading would add a fourth entry.
  EXPECT_THAT(battles, ElementsAre(Pair(2, OstrelBryx), Pair(3, OstrelBryx), Pair(3, OstrelBryx)));
}

// The index given to Node is not the number that decides: both 1 and 8 are ruled, and 8 gets the
// roost. After turmoil only the two viziers of the four cards remain.
TEST_F(ElectricSkerraScript, BuildsAtTheLowestNumberOrFallsIntoTurmoil) {
  const struct {
    std::vector<ArchetypeID> traits;
    bool rules;
    std::vector<int> roosts;
    int points;
    std::size_t cards;
  } cases[] = {{{}, true, {2, 8}, 1, 4}, {{}, false, {2}, 0, 2}, {{ElectricSkerraTurmoilGain}, false, {2}, 4, 2}};
  for (const auto& [traits, rules, roosts, points, cards] : cases) {
    StartBare({.traits = traits});
    AddToDecree({Bird, Fox});
    // Starting from 1, the gain ends at 4, a change of 3. The loss stops at 0, a change of just 1,
    // and the log has to name that real change.
    SetPoints(ElectricSkerra, 1);
    PutRoosts({2});
    if (rules) Put(ElectricSkerra, {{1, 1}, {8, 1}});
    Daylight(buildingBegins);
    EXPECT_EQ(Roosts(), roosts);
    EXPECT_EQ(Points(ElectricSkerra), points);
    EXPECT_EQ(Bot().DecreeCards().size(), cards);
    if (cards == 2)
      EXPECT_THAT(Log(), Contains(testing::HasSubstr(fmt::format("bird cards: {}.", std::abs(points - 1)))));
  }
}

TEST_F(ElectricSkerraScript, WithTurmoilGainAShortSupplyEndsDaylight) {
  StartBare({.traits = {ElectricSkerraTurmoilGain}});
  AddToDecree({Fox, Fox});
  PutRoosts({0});
  Put(ElectricSkerra, {{1, 5}});
  // The second argument is the number of warriors left in the supply, here one for a decree that
  // calls for more.
  Empty(*Bot().warriorArea, 1);
  Daylight();
  // The last warrior is still placed. After that nothing more happens in daylight: the five in
  // clearing 1 neither move nor get a roost, and turmoil pays 2 points.
  EXPECT_THAT(Army(), ElementsAre(Pair(0, 1), Pair(1, 5)));
  EXPECT_THAT(Roosts(), ElementsAre(0));
  EXPECT_EQ(Points(ElectricSkerra), 2);
}

// The sawmill in 1 falls, the one in 2 has a warrior of its owner, and 4 is out of reach without
// an electric warrior there. That defender does not cover the sympathy beside it, which belongs to
// another player and is spared only when both bots are on one side.
TEST_F(ElectricSkerraScript, PursuitRemovesWhatNoWarriorDefendsButNoKeepAndNothingOfItsOwnSide) {
  for (const bool isCooperative : {false, true}) {
    StartBare(
        {.traits = {ElectricSkerraPursuit}, .others = {OstrelBryx, AutomatedAlliance}, .isCooperative = isCooperative});
    SetDecree({});
    for (int clearing : {1, 2, 4}) PutBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(clearing));
    PutToken(AutomatedAlliance, TokenTypes::Sympathy, Node(2));
    Entity& keep = *match->GetPlayerOfType<OstrelBryxPlayer>()->Keep();
    keep.MoveTo(Node(1));
    Put(ElectricSkerra, {{1, 1}, {2, 1}});
    Put(OstrelBryx, {{2, 1}});
    Daylight();
    EXPECT_THAT(Clearings(Bot().GetActiveBuildings(BuildingTypes::Sawmill)), ElementsAre(2, 4));
    EXPECT_EQ(Node(2).HasSympathy(), isCooperative);
    EXPECT_EQ(keep.Parent(), &Node(1));
  }
}

// Compares the supporters before and after, so those dealt at the start do not matter. Two tokens
// fall and add two cards, and the sawmill in 4 adds none.
TEST_F(ElectricSkerraScript, PursuitPaysForEachSympathy) {
  StartBare({.traits = {ElectricSkerraPursuit}, .others = {FenlowAlliance, OstrelBryx}});
  SetDecree({});
  for (int clearing : {1, 2}) PutToken(FenlowAlliance, TokenTypes::Sympathy, Node(clearing));
  PutBuilding(OstrelBryx, BuildingTypes::Sawmill, Node(4));
  Put(ElectricSkerra, {{1, 1}, {2, 1}, {4, 1}});
  const Entity& supporters = *Player(FenlowAlliance).GetChild(EntityNames::Supporters);
  const std::size_t before = supporters.Children().size();
  Daylight();
  EXPECT_EQ(supporters.Children().size(), before + 2);
}

TEST_F(ElectricSkerraScript, DropsInAtTheLowestNumberWithoutItsPieces) {
  StartBare({.traits = {ElectricSkerraDropIn}});
  PutRoosts({0});
  Daylight(buildingBegins);
  EXPECT_THAT(Army(), ElementsAre(Pair(2, 2)));
  Daylight(Checkpoints::DaylightDone);
  // The size is the number of clearings with warriors. A second drop would go to a clearing
  // without its pieces and raise it to 2.
  EXPECT_EQ(Army().size(), 1u) << "not again in a resumed turn";
}

}  // namespace
}  // namespace ai
