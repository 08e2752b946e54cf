/*
 * Tests of the computer player that spreads sympathy, revolts and trains officers. The first two
 * tests ask the profile for its values directly. The others lay out a board, call PlayFrom with
 * the checkpoint of the phase in question, and look at where tokens, warriors and cards have ended
 * up. PlayFrom finishes the whole turn, so the board and the points must be complete before it is
 * called, and the result includes whatever the computer does after that phase.
 */
#include "ai/fenlow/fenlow_alliance_ai_profile.h"
#include "ai/register.h"
#include "engine/tc_attributes.h"
#include "game/factions/fenlow/fenlow_test.h"

namespace ai {
namespace {

class FenlowComputer : public FenlowTest {
 protected:
  FenlowComputer() {
    RegisterAI();
    StartBare();
  }
  ~FenlowComputer() override { IAIProfile::make = nullptr; }

  FenlowAllianceAIProfile& Profile() { return dynamic_cast<FenlowAllianceAIProfile&>(*Fenlow().aiProfile); }

  // The computer takes the seat, and plays the rest of the turn from there. At this level it makes no mistakes.
  void PlayFrom(int checkpoint) {
    Fenlow().SetAttribute(TCAttributes::IsAIPlayer, true);
    Fenlow().SetAttribute(KavonAttributes::AILevel, AIConstants::Hard);
    JumpTo(Us, checkpoint);
    // Catches a computer that gets stuck in the middle of its turn. A failed ASSERT only leaves
    // this helper, so the checks of the test still run after it.
    ASSERT_TRUE(IsOver() || Asked() == Them);
  }
  std::vector<int> Sympathetic() { return Clearings(Fenlow().GetActiveTokens(TokenTypes::Sympathy)); }
};

TEST_F(FenlowComputer, ValuesClearingsAndThreats) {
  // The bare board has pieces in clearing 0, as the next test shows; without them only the pieces
  // placed here count.
  Clear(Node(0));
  PutToken(Them, TokenTypes::Wood, Node(5));
  PutWarriors(Them, 3, Node(5));
  PutWarriors(Them, 3, Node(4));
  PutWarriors(Them, 3, Node(6));
  EXPECT_EQ(Profile().ValueOfClearing(Node(5)), 4 + 2);
  PutSympathy({5});
  EXPECT_EQ(Profile().ValueOfClearing(Node(5)), 4);

  // Three warriors in 5, and 3 / 2 = 1 for each of the neighbours 4 and 6. Halving the neighbours'
  // sum would give 3 instead of 2.
  EXPECT_EQ(Profile().ThreatLevel(Node(5), 0), 3 + 1 + 1 + 10) << "each neighbour is halved by itself";
  EXPECT_EQ(Profile().ThreatLevel(Node(5), 2), 2);

  PutWarriors(Us, 6, Node(9));
  EXPECT_TRUE(Profile().IsProtectedKeep(Node(9), Node(5)));
  PutWarriors(Us, 1, Node(9));
  EXPECT_FALSE(Profile().IsProtectedKeep(Node(9), Node(5)));
}

TEST_F(FenlowComputer, ShunsAGuardedKeepAndPaysDearlyWithItsLastWarriors) {
  EXPECT_EQ(Profile().ValueOfClearing(Node(0)), -2 + 2);
  PutWarriors(Us, 5, Node(5));
  const auto [warriors, costOf] = Profile().EbblingServiceCurrencyInfo();
  EXPECT_EQ(warriors, 5);
  // The price is a sum over the warriors handed over, 13 + 14 = 27, so the second one isn't
  // charged at the same rate as the first.
  EXPECT_EQ(costOf(2), 13 + 14);
}

TEST_F(FenlowComputer, RevoltsWhereItScoresMost) {
  PutSympathy({5, 7, 10});
  PutWarriors(Them, 4, Node(5));
  PutToken(Them, TokenTypes::Wood, Node(7));
  // These two cards pay for one revolt only, so it has to choose: the wood in 7 counts for more
  // than the four warriors in 5.
  Fill(*Fenlow().supporters, {Fox, Fox});
  PlayFrom(FenlowCheckpoints::Revolt);
  EXPECT_THAT(Clearings(Fenlow().GetActiveBuildings(BuildingTypes::Base)), ElementsAre(7));
}

TEST_F(FenlowComputer, RevoltsAtABuildingThatTheScenarioPaysFor) {
  // Without this entry, the two tokens in 5 would outnumber the single building in 7.
  match->matchInitData->scoreForBuildings->push_back({BuildingTypes::Sawmill, 1});
  PutSympathy({5, 7});
  for (int tokens = 0; tokens < 2; ++tokens) PutToken(Them, TokenTypes::Wood, Node(5));
  PutBuilding(Them, BuildingTypes::Sawmill, Node(7));
  Fill(*Fenlow().supporters, {Fox, Fox});
  PlayFrom(FenlowCheckpoints::Revolt);
  EXPECT_THAT(Clearings(Fenlow().GetActiveBuildings(BuildingTypes::Base)), ElementsAre(7));
}

TEST_F(FenlowComputer, SpreadsSympathyToWhereARevoltWouldPay) {
  PutSympathy({5});
  PutBase(8);
  // The wood tempts it to the wrong places: three tokens lie in 3 and two in 4, but only 9, with a
  // single one, is left once both are ruled out.
  for (int index : {3, 3, 3, 4, 4, 9}) PutToken(Them, TokenTypes::Wood, Node(index));
  PutWarriors(Them, 3, Node(4));
  Fill(*Fenlow().supporters, {Bird});
  PlayFrom(FenlowCheckpoints::Sympathy);
  EXPECT_THAT(Sympathetic(), ElementsAre(5, 9)) << "the rabbit base stands, and 4 is under martial law";
}

TEST_F(FenlowComputer, TrainsBeforeItMobilizesUntilItHasOfficersEnough) {
  // The single card in hand can serve only one purpose. With two officers it trains a third and no
  // supporter is added; with three it joins the supporters and the officers stay at three.
  for (const auto& [officers, trains] : {std::pair(2, true), {3, false}}) {
    StartBare();
    PutBase(5);
    PutOfficers(officers);
    Fill(*Fenlow().hand, {});
    PutCard(archetypes::RoadBootsFox, *Fenlow().hand);
    PlayFrom(Checkpoints::Daylight);
    EXPECT_EQ(Count(Fenlow().officerPile), 3);
    EXPECT_EQ(Count(Fenlow().supporters), trains ? 0 : 1);
  }
}

TEST_F(FenlowComputer, GuardsItsWeakestBaseBeforeItOrganizes) {
  PutBase(5);
  PutBase(8);
  PutWarriors(Us, 2, Node(5));
  PutWarriors(Them, 1, Node(8));
  // One officer allows one operation, so guarding base 8 and organizing from 5 exclude each other.
  PutOfficers(1);
  PlayFrom(Checkpoints::Evening);
  EXPECT_EQ(Warriors(Us, Node(8)), 1);
  EXPECT_THAT(Sympathetic(), IsEmpty());
}

TEST_F(FenlowComputer, OrganizesFirstIfThatWins) {
  PutSympathy({1, 2, 3});
  PutBase(8);
  PutWarriors(Us, 1, Node(5));
  PutOfficers(1);
  // Leaves exactly the points of one more token missing. It is computed after PutSympathy, so that
  // it fits the tokens on the board.
  Fenlow().SetAttribute(KavonAttributes::VictoryPoints, 30 - Fenlow().GetVPForSpreadingSympathy());
  PlayFrom(Checkpoints::Evening);
  EXPECT_TRUE(IsOver());
}

TEST_F(FenlowComputer, LeavesWarriorsWhereTheyAreIfNoMoveGainsAnything) {
  // The warrior's own clearing and both clearings next to it have sympathy already, so neither
  // moving nor organizing would gain a token.
  PutSympathy({9, 10, 11});
  PutWarriors(Us, 1, Node(10));
  PutOfficers(1);
  PlayFrom(Checkpoints::Evening);
  EXPECT_EQ(Warriors(Us, Node(10)), 1);
}

TEST_F(FenlowComputer, SendsOneWarriorAheadAndOrganizesThere) {
  PutSympathy({1, 2, 3, 4, 5, 6, 11});
  PutBase(5);
  PutWarriors(Us, 4, Node(5));
  // The first officer moves one warrior from 5 to 9, the neighbour without sympathy, and the
  // second organizes there. Three of the four warriors remain with the base.
  PutOfficers(2);
  PlayFrom(Checkpoints::Evening);
  EXPECT_EQ(Warriors(Us, Node(5)), 3);
  EXPECT_TRUE(Node(9).HasSympathy());
}

TEST_F(FenlowComputer, EndsTheEveningWhenItsWarriorsCanGoNowhere) {
  PutSympathy({10});
  PutWarriors(Us, 1, Node(10));
  // The torches close both ways out of 10. An officer is still unused then, and the evening has to
  // end all the same, which PlayFrom checks.
  for (int index : {9, 11}) Create<KavonItem>(*match, ItemTypes::Torch).MoveTo(Node(index));
  PutOfficers(1);
  PlayFrom(Checkpoints::Evening);
  EXPECT_EQ(Warriors(Us, Node(10)), 1);
}

}  // namespace
}  // namespace ai
