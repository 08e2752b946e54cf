/*
 * Lets the mechanical ostrel play daylights and evenings on laid-out boards and checks what its
 * order card makes of them. The suit of the order picks the clearings for recruiting and battles,
 * the type of building and the track that scores, while levels and traits change the amounts. Some
 * tests empty the supply or the deck first, so that a step other than the one in question has
 * nothing to work with. The list of battles and the log show steps that leave no trace on the
 * board.
 */
#include <tuple>

#include "ai/automated/script_test.h"
#include "game/factions/tickwell/mechanical_ostrel_player.h"

namespace ai {
namespace {

using enum BuildingTypes;

class MechanicalOstrelScript : public ScriptTest<MechanicalOstrelPlayer, Factions::MechanicalOstrel> {
 protected:
  static constexpr int movesBegin = 330;
  // Runs a daylight from its moves on, without expanding.
  void Moves(Suits order) {
    SetOrder(order);
    // Starting at the moves skips the building step, and a turn that has built nothing would go on
    // to expand. The flag makes it count as one that has built.
    Bot().SetAttribute(KavonAttributes::MechOstrelBuiltThisTurn, true);
    Daylight(movesBegin);
  }
};

TEST_F(MechanicalOstrelScript, SetsUpAroundItsKeep) {
  SitDown({});
  KavonBoardNode& keep = *Bot().ClearingWithKeep();
  EXPECT_TRUE(keep.IsStartingLocation());
  EXPECT_EQ(Warriors(MechanicalOstrel, keep), 2);
  // Counts clearings and not warriors, so one clearing of the board starts without any.
  EXPECT_EQ(Army().size(), 11u);

  std::vector<KavonBoardNode*> free = keep.Neighbors();
  free.push_back(&keep);
  for (BuildingTypes type : {Sawmill, Workshop, Recruiter}) {
    // Each building must stand in the keep's clearing or next to it, and no two may share a
    // clearing. Its clearing is struck from the list when found, so a second building there would
    // erase nothing and return 0.
    EXPECT_EQ(std::erase(free, Bot().GetActiveBuildings(type).at(0)->Parent()), 1u);
  }
}

// For a fox order Easy places 2 warriors, Normal 4 and Challenging 6. A supply of 3 cuts that to
// one in each fox clearing. A supply of 9 is enough for the largest case, the doubled bird order
// with 4 + 4 = 8. The trait leaves a fox order as it is.
TEST_F(MechanicalOstrelScript, RecruitsByOrderLevelAndTrait) {
  const struct {
    Table table;
    Suits order;
    std::size_t supply;
    std::vector<int> recruits;  // in the fox clearings 0, 7 and 10, and the rabbit clearing 3
  } cases[] = {
      {{MechanicalOstrelEasy}, Fox, 9, {1, 1, 0, 0}},
      {{MechanicalOstrelNormal}, Fox, 9, {2, 1, 1, 0}},
      {{MechanicalOstrelChallenging}, Fox, 9, {4, 1, 1, 0}},
      {{MechanicalOstrelNightmare}, Fox, 9, {4, 1, 1, 0}},
      {{MechanicalOstrelChallenging}, Fox, 3, {1, 1, 1, 0}},
      {{MechanicalOstrelChallenging}, Bird, 9, {0, 0, 2, 2}},
      {{.traits = {MechanicalOstrelDoubleMuster}}, Bird, 9, {0, 0, 4, 4}},
      {{.traits = {MechanicalOstrelDoubleMuster}}, Fox, 9, {2, 1, 1, 0}},
  };
  for (const auto& [table, order, supply, expected] : cases) {
    StartBare(table);
    const int ruled[] = {0, 7, 10, 3};
    for (int clearing : ruled) PutBuilding(MechanicalOstrel, Workshop, Node(clearing));
    Empty(*Bot().warriorArea, supply);
    const std::vector<Entity*> warriors = Bot().warriorArea->Children();
    // The bot moves afterwards, so each warrior counts where it was placed first.
    std::vector<int> recruits(4);
    for (Entity* warrior : warriors) {
      warrior->onMoveTo = [&](Entity&, Entity* from, Entity* to) {
        // Later moves start from a clearing and are passed over. A warrior placed outside the four
        // clearings would give index 4, and at() would throw instead of letting it go unnoticed.
        if (from == Bot().warriorArea) ++recruits.at(std::ranges::find(ruled, Clearings({to})[0]) - ruled);
      };
    }
    SetOrder(order);
    Daylight();
    EXPECT_EQ(recruits, expected);
  }
}

// In 7 the alliance leads by two warriors to one. In 10 it is two against two, so points decide,
// and 5 points turn the choice to the alliance. On the same side it is not attacked at all, which
// leaves SkerraDynasties in both clearings. The enemy in 0 is left alone because no warrior of the
// bot is there.
TEST_F(MechanicalOstrelScript, BattlesTheStrongestEnemyInEachClearingOfTheOrder) {
  const struct {
    Suits order;
    int alliancePoints;
    bool isCooperative;
    std::vector<std::pair<int, Factions>> expected;
  } cases[] = {
      {Fox, 0, false, {{7, AutomatedAlliance}, {10, SkerraDynasties}}},
      {Fox, 5, false, {{7, AutomatedAlliance}, {10, AutomatedAlliance}}},
      {Bird, 0, false, {{2, SkerraDynasties}, {7, AutomatedAlliance}, {10, SkerraDynasties}}},
      {Fox, 5, true, {{7, SkerraDynasties}, {10, SkerraDynasties}}},
  };
  for (const auto& [order, points, isCooperative, expected] : cases) {
    StartBare({.others = {SkerraDynasties, AutomatedAlliance}, .isCooperative = isCooperative});
    Put(MechanicalOstrel, {{2, 1}, {7, 1}, {10, 1}});
    Put(SkerraDynasties, {{2, 1}, {7, 1}, {10, 2}, {0, 1}});
    Put(AutomatedAlliance, {{7, 2}, {10, 2}});
    SetPoints(AutomatedAlliance, points);
    // With no cards to draw, an expansion cannot carry the turn on and add battles to the list.
    SetDeck({});
    SetOrder(order);
    Daylight();
    EXPECT_EQ(battles, expected);
  }
}

// The battle in 0 brings down the base, and the sympathy in 10 goes with it. When the turn reaches
// 10 there is nothing left to fight, so the enemies cannot all be picked in advance.
TEST_F(MechanicalOstrelScript, SparesSympathyThatHasFallenWithABase) {
  StartBare({.others = {SkerraDynasties, AutomatedAlliance}});
  Put(MechanicalOstrel, {{0, 1}, {10, 1}});
  PutBuilding(AutomatedAlliance, Base, Node(0));
  PutToken(AutomatedAlliance, TokenTypes::Sympathy, Node(10));
  SetOrder(Fox);
  Daylight();
  EXPECT_THAT(battles, ElementsAre(Pair(0, AutomatedAlliance)));
}

// The building goes to 9 in all three cases, and the order changes only its type. For the bird
// there are two recruiters and two sawmills, and the tie falls to the sawmill.
TEST_F(MechanicalOstrelScript, BuildsWhereItHasMostWarriorsAndForABirdWhatItHasMostOf) {
  for (const auto& [order, type] : {std::pair(Rabbit, Workshop), {Mouse, Recruiter}, {Bird, Sawmill}}) {
    StartBare({});
    for (int clearing : {0, 8}) PutBuilding(MechanicalOstrel, Recruiter, Node(clearing));
    for (int clearing : {11, 7}) PutBuilding(MechanicalOstrel, Sawmill, Node(clearing));
    Put(MechanicalOstrel, {{0, 3}, {1, 1}, {4, 2}, {9, 2}});
    // No recruits can arrive, so the warriors counted for the choice of clearing are exactly those
    // placed above.
    Empty(*Bot().warriorArea);
    SetOrder(order);
    Daylight();
    const std::vector<Entity*> built = Pieces(MechanicalOstrel, PieceTypes::Building, Node(9));
    ASSERT_EQ(built.size(), 1u);
    EXPECT_EQ(BuildingType(*built[0]), type);
    EXPECT_EQ(Logged("log.expand"), 0);
  }
}

// From 0 one of four warriors leaves for 4, since three stay behind, and for the same reason the
// three in 10 do not move. A bird order also sends two of the five in 8 to 7. With the quick march
// only one stays in 0, so three arrive in 4 and a battle follows there.
TEST_F(MechanicalOstrelScript, MovesAllButThreeTowardsTheMostEnemies) {
  const struct {
    Suits order;
    std::vector<ArchetypeID> traits;
    std::vector<std::pair<int, int>> army;
    std::vector<std::pair<int, Factions>> battles;
  } cases[] = {
      {Fox, {}, {{0, 3}, {4, 1}, {8, 5}, {10, 3}}, {}},
      {Bird, {}, {{0, 3}, {4, 1}, {7, 2}, {8, 3}, {10, 3}}, {{4, SkerraDynasties}}},
      {Fox, {MechanicalOstrelQuickMarch}, {{0, 1}, {4, 3}, {8, 5}, {10, 3}}, {{4, SkerraDynasties}}},
      {Mouse, {MechanicalOstrelQuickMarch}, {{0, 4}, {8, 5}, {10, 3}}, {}},
  };
  for (const auto& [order, traits, army, fought] : cases) {
    StartBare({.traits = traits});
    Put(MechanicalOstrel, {{0, 4}, {8, 5}, {10, 3}});
    Put(SkerraDynasties, {{1, 1}, {3, 2}, {4, 2}});
    Moves(order);
    EXPECT_EQ(Army(), army);
    EXPECT_EQ(battles, fought);
    // The mark for an escalated daylight is kept on the playmat, which outlives the turn, so it
    // must be gone again at the end.
    EXPECT_FALSE(match->playmat->GetAttributeValue(KavonAttributes::IsEscalatedDaylight, false));
  }
}

// In the test above the bird order and the quick march each lead to one battle in 4, and together
// they make two. Both are left and loaded again without adding a third. That 5 of 6 warriors end
// up in 4 shows that the march still held after loading.
TEST_F(MechanicalOstrelScript, AMatchLeftInAnEscalatedBattleFightsItOnceAndKeepsTheQuickMarch) {
  StartBare({.traits = {MechanicalOstrelQuickMarch}});
  Put(MechanicalOstrel, {{0, 6}});
  Put(SkerraDynasties, {{4, 2}});
  LetDefend(SkerraDynasties);
  Moves(Bird);
  ReloadAndDecline();
  ReloadAndDecline();
  EXPECT_THAT(battles, ElementsAre(Pair(4, SkerraDynasties), Pair(4, SkerraDynasties)));
  EXPECT_THAT(Army(), ElementsAre(Pair(0, 1), Pair(4, 5)));
}

// With no warriors anywhere the bot cannot build, which is what makes it expand. The cards are
// drawn from the front: the bird as second card ends the turn after two expansions, though a third
// card is left. Six buildings rule out expanding from the start.
TEST_F(MechanicalOstrelScript, ExpandsUntilABirdOrTheLastCardUnlessItHasSixBuildings) {
  const struct {
    int buildings;
    std::vector<Suits> deck;
    int expansions;
  } cases[] = {{5, {Mouse, Bird, Mouse}, 2}, {5, {Mouse, Mouse, Mouse}, 3}, {6, {Bird}, 0}};
  for (const auto& [buildings, deck, expansions] : cases) {
    StartBare({});
    // All are stacked in clearing 0, as only their number matters here.
    for (int built = 0; built < buildings; ++built) PutBuilding(MechanicalOstrel, Sawmill, Node(0));
    Empty(*Bot().warriorArea);
    SetDeck(deck);
    SetOrder(Fox);
    Daylight();
    EXPECT_EQ(Logged("log.expand"), expansions);
    EXPECT_EQ(Bot().CurrentTurnLocation(), Checkpoints::DaylightDone);
  }
}

// A track pays one point less than the buildings on it: three sawmills give 2 and the single
// workshop 0. Nightmare adds one. A bird order takes the best track, here four recruiters for 3.
TEST_F(MechanicalOstrelScript, ScoresTheTrackOfTheOrder) {
  const std::tuple<ArchetypeID, Suits, int> cases[] = {{MechanicalOstrelNormal, Fox, 2},
                                                       {MechanicalOstrelNightmare, Fox, 3},
                                                       {MechanicalOstrelChallenging, Rabbit, 0},
                                                       {MechanicalOstrelEasy, Bird, 3}};
  for (const auto& [level, order, points] : cases) {
    StartBare({level});
    for (BuildingTypes type : {Sawmill, Sawmill, Sawmill, Recruiter, Recruiter, Recruiter, Recruiter, Workshop}) {
      PutBuilding(MechanicalOstrel, type, Node(0));
    }
    SetOrder(order);
    Evening();
    EXPECT_EQ(Points(MechanicalOstrel), points);
    // The order has served its purpose after scoring and must not remain for the next turn.
    EXPECT_EQ(Bot().OrderCard(), nullptr);
  }
}

}  // namespace
}  // namespace ai
