/*
 * Checks the numbers by which the AI judges a position: guards needed, vulnerability, the value of
 * rule and of a move, and the pressure to expand. Each test changes the table step by step and
 * asks again after each change, so later expectations build on all the pieces placed before.
 * Board() and At() are called anew for every question, because a judgement depends on what lies on
 * the table by then.
 */
#include "ai/ostrel/ostrel_judgement_test.h"

namespace ai::ostrel {
namespace {

using OstrelSurvey = OstrelJudgementTest;

TEST_F(OstrelSurvey, AssetsNeedTwoGuardsOrThreeWhereAnEnemyCanCome) {
  Deploy({{0, 1}});
  EXPECT_EQ(At(0).WarriorsNeededToProtect(), 0);
  Add(OstrelBryx, Wood, 0);
  EXPECT_EQ(At(0).WarriorsNeededToProtect(), 1);
  Add(OstrelBryx, Keep, 0);
  Add(OstrelBryx, Sawmill, 0);
  EXPECT_EQ(At(0).WarriorsNeededToProtect(), 2);

  Deploy({{1, 2}});
  Add(SkerraDynasties, 1, 1);
  EXPECT_EQ(At(0).WarriorsNeededToProtect(), 2) << "the enemy rules neither clearing";
  // This brings the enemy level with the two warriors on 1. The tie is enough for the higher need,
  // while one against two wasn't.
  Add(SkerraDynasties, 1, 1);
  EXPECT_EQ(At(0).WarriorsNeededToProtect(), 3);
}

TEST_F(OstrelSurvey, VulnerabilityGrowsWithMissingGuardsAssetsAndAttackers) {
  Add(OstrelBryx, Sawmill, 1);
  Add(OstrelBryx, Wood, 1);
  EXPECT_EQ(At(1).Vulnerability(), Decimal(2 * 4));
  // Against no defender, each roll but two blanks removes both assets.
  Add(SkerraDynasties, 1, 1);
  // Three guards are missing now instead of two. The expected loss is 2 * 15/16 + 1 * 1/16 = 31/16
  // assets, so the result is 4.9375 * 4 = 19.75.
  EXPECT_EQ(Board().VulnerableClearingScore(), (3 + Decimal(31) / 16) * 4);
  Deploy({{1, 3}});
  // A clearing with enough guards has no vulnerability at all, which differs from one of zero.
  EXPECT_EQ(At(1).Vulnerability(), std::nullopt);

  Against(EbblingCompany);
  for (int node : {1, 4}) Add(OstrelBryx, Workshop, node);
  EXPECT_EQ(At(1).Vulnerability(), Decimal(1 + 2)) << "on the river";
  EXPECT_EQ(At(4).Vulnerability(), Decimal(1));
}

TEST_F(OstrelSurvey, AMoveNeedsRuleAtOneEndAndNoScorchedGround) {
  const auto exits = [&](int node) {
    std::vector<int> indices;
    for (const Site* site : At(node).MovableNeighbors()) indices.push_back(site->node.Index());
    return indices;
  };
  Deploy({{0, 1}, {6, 1}});
  EXPECT_THAT(exits(0), ElementsAre(1, 3, 4));
  EXPECT_THAT(exits(3), ElementsAre(0));
  // The boats open the way between 3 and 6, and the warrior on 6 provides the rule that this move
  // needs.
  Player(OstrelBryx).SetAttribute(KavonAttributes::BoughtEbblingServices, {EbblingService::Riverboats});
  EXPECT_THAT(exits(3), ElementsAre(0, 6));
  Place(Invalid, PieceTypes::Item, Node(1)).SetAttribute(KavonAttributes::ItemType, ItemTypes::Torch);
  EXPECT_THAT(exits(0), ElementsAre(3, 4));
}

TEST_F(OstrelSurvey, RuleIsWorthTheWoodThatItKeepsOrLetsPassAndTheFreeSlots) {
  const auto value = [&](int node, bool needsMercenaries = false) {
    return Me().AdditionalValueForBeingRuler(Node(node), needsMercenaries);
  };
  Add(OstrelBryx, Wood, 1);
  Deploy({{1, 1}, {0, 1}});
  EXPECT_EQ(value(1), 2 * 10 + 2 * 2.5);
  EXPECT_EQ(value(4), 2 * 2.5);
  EXPECT_EQ(value(3), 2.5) << "the ruin takes a slot";

  Add(OstrelBryx, Sawmill, 11);
  for (int wood = 0; wood < 3; ++wood) Add(OstrelBryx, Wood, 11);
  // With the flag set, free slots count for nothing: clearing 3 was worth 2.5 for its slot and is
  // worth 0 below.
  EXPECT_EQ(value(11, true), 2 * 25);
  EXPECT_EQ(value(4, true), 10) << "it would join 1 and 11";
  EXPECT_EQ(value(3, true), 0);
  Deploy({{3, 1}, {5, 1}});
  EXPECT_EQ(value(4, true), 0) << "they are joined already";
}

TEST_F(OstrelSurvey, AMoveIsWorthTheRuleThatItGainsLessOutrageAndMartialLaw) {
  Against(FenlowAlliance);
  SetHand(OstrelBryx, {archetypes::AmbushFox, archetypes::AmbushFox});
  Add(OstrelBryx, Sawmill, 0);
  Deploy({{0, 2}});
  EXPECT_EQ(At(0).ValueOfBestMove(), 0) << "nobody can be spared";

  // Five warriors now stand on 0. Two must stay with the sawmill, which leaves the three that
  // move.
  Deploy({{0, 3}, {4, 1}});
  Add(FenlowAlliance, 1, 4);
  const auto valueOfMoveTo = [&](int node) {
    Survey& board = Board();
    return board[Node(0)].ValueOfSpareMove(board[Node(node)]);
  };
  // Five ways lead on from 4, it has two slots, and three warriors move.
  const float plain = 5 * 0.5F + 2 * 2.5F + 3 * 0.25F;
  EXPECT_EQ(valueOfMoveTo(4), plain);
  EXPECT_EQ(At(0).ValueOfBestMove(), plain);
  Add(FenlowAlliance, Sympathy, 11);
  EXPECT_EQ(valueOfMoveTo(4), plain + 1) << "martial law begins on 4";
  Add(FenlowAlliance, Sympathy, 4);
  // The march leaves two of five warriors on 0. Of the plain 8.25, 2.25 remains.
  EXPECT_EQ(valueOfMoveTo(4), plain - 5 - 1) << "outrage, and martial law ends on 0";
}

// The tracks are full: three buildings are free, and the mean cost is 13/6.
TEST_F(OstrelSurvey, ThePressureToExpandRisesAsTheWoodOutgrowsTheRoom) {
  const auto pressure = [&] { return static_cast<double>(Board().ExpansionPressureScore()); };
  EXPECT_DOUBLE_EQ(pressure(), 15 * 1.5 * 1.5 * 1.5);
  Deploy({{1, 1}, {2, 1}});
  EXPECT_DOUBLE_EQ(pressure(), 15 - 5000) << "there is room, and no sawmill to fill it";
  Add(OstrelBryx, Sawmill, 4);
  EXPECT_NEAR(pressure(), 15 - 2 * 13.0 / 6 * 5, 1e-9);
  for (int wood = 0; wood < 7; ++wood) Add(OstrelBryx, Wood, 4);
  // Seven wood cover three buildings at the mean cost, which take 6.5, so the wood raises the
  // pressure where its lack lowered it.
  EXPECT_DOUBLE_EQ(pressure(), 15 * 1.5);

  for (BuildingTypes type : OstrelBuildingTypes) {
    // The loop runs over a copy, because MoveTo takes the buildings out of the list of children.
    for (Entity* building : std::vector(Me().player.SupplyForBuildingType(type)->Children())) {
      building->MoveTo(match->playmat->box);
    }
  }
  EXPECT_EQ(pressure(), 0) << "nothing is left to build";
}

}  // namespace
}  // namespace ai::ostrel
