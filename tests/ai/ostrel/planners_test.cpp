/*
 * Sets up small positions and compares the plan made for them with its short text. There "0>1:2
 * SkerraDynasties@1" sends two warriors from clearing 0 to 1 and then attacks that faction there,
 * and "none" means that there is no plan. The fixture turns needs into targets for the general
 * planner, while the planners for protection, expansion and removal are called directly and find
 * their own. The last test merges plans that are written by hand.
 */
#include "ai/ostrel/planners.h"

#include "ai/ostrel/march_search.h"
#include "ai/ostrel/ostrel_judgement_test.h"

namespace ai::ostrel {
namespace {

class OstrelPlans : public OstrelJudgementTest {
 protected:
  // Plans to bring the given numbers of additional warriors to these clearings, while `staying` warriors stay in every
  // clearing.
  std::string PlanFor(const std::vector<std::pair<int, int>>& needs, int staying = 1) {
    // The targets point into this survey, so the planner has to get the same one.
    Survey& board = Board();
    std::vector<TargetClearing> targets;
    for (const auto& [node, needed] : needs) targets.push_back({&board[Node(node)], needed});
    return Short(PlanMarchAndAttackForTargetClearings(board, targets, [=](Site&) { return staying; }));
  }
};

// One warrior stays in each clearing, so in the first case 0 could spare three and 2 could spare
// five. The two come from 2, where four remain, as 0 would keep only two. In the sixth case both
// neighbors together spare two of the three needed, which makes no plan.
TEST_F(OstrelPlans, TakeTheFewestMovesAndWarriorsFromWhereMostRemain) {
  const struct {
    std::vector<std::pair<int, int>> warriors;
    int neededOnOne;
    const char* plan;
  } cases[] = {
      {{{0, 4}, {2, 6}}, 2, "2>1:2"},
      {{{0, 4}, {1, 2}}, 0, "0>1:3"},
      {{{0, 3}, {2, 3}}, 4, "0>1:2 2>1:4"},
      {{{0, 2}, {4, 5}}, 3, "4>0:4 0>1:3"},
      {{{0, 2}, {2, 2}, {4, 9}}, 2, "0>1:1 2>1:2"},
      {{{0, 2}, {2, 2}}, 3, "none"},
      {{{11, 9}}, 1, "none"},
      {{{0, 4}}, 0, "none"},
  };
  for (const auto& [warriors, needed, plan] : cases) {
    Against(SkerraDynasties);
    Deploy(warriors);
    EXPECT_EQ(PlanFor({{1, needed}}), plan) << testing::PrintToString(warriors);
  }
}

TEST_F(OstrelPlans, DontStripAClearingForLessThanItCosts) {
  Add(OstrelBryx, Sawmill, 0);
  Deploy({{0, 2}, {1, 1}});
  EXPECT_EQ(PlanFor({{1, 1}}, 0), "none");
  // Deploy adds to what stands there, so 0 now has three warriors. Two can march and one still
  // guards the sawmill, which the same march would have left alone before.
  Deploy({{0, 1}});
  EXPECT_EQ(PlanFor({{1, 1}}, 0), "0>1:2");
}

TEST_F(OstrelPlans, ServeTwoTargetsWithOneMarchWhereTheMovesGoTogether) {
  Deploy({{0, 6}, {11, 3}});
  EXPECT_EQ(PlanFor({{8, 1}, {1, 1}, {10, 2}, {3, 1}}), "0>1:1 11>10:2");
  EXPECT_EQ(PlanFor({{1, 1}, {1, 2}}), "0>1:2") << "the same destination";
  EXPECT_EQ(PlanFor({{1, 1}, {3, 1}}), "0>3:1") << "the same origin";
  Add(OstrelBryx, Sawmill, 0);
  EXPECT_EQ(PlanFor({{1, 1}, {3, 1}}), "0>1:1 0>3:1");
  EXPECT_EQ(PlanFor({{1, 1}, {4, 6}}), "0>4:3 11>4:6") << "two moves take the place of one";
}

TEST_F(OstrelPlans, ProtectTheMostVulnerableClearingFirst) {
  EXPECT_EQ(Short(PlanMarchAndAttackForProtection(Board())), "none");
  Add(OstrelBryx, Workshop, 1);
  Add(OstrelBryx, Sawmill, 10);
  Deploy({{0, 2}, {11, 3}});
  const auto plan = PlanMarchAndAttackForProtection(Board());
  EXPECT_EQ(Short(plan), "11>10:2 0>1:1");
  // The score is that of clearing 10 alone: two missing guards times three for the sawmill. The
  // second march adds nothing to it.
  EXPECT_EQ(plan->score, Decimal(2 * 3));
}

TEST_F(OstrelPlans, ExpandToWhereWoodCanComeAndFightOnlyForASlot) {
  Add(OstrelBryx, Sawmill, 10);
  Deploy({{10, 8}, {0, 9}});
  Add(SkerraDynasties, 2, 9);
  Add(SkerraDynasties, 9, 11);
  auto plan = PlanMarchAndAttackForExpansion(Board(), 7);
  EXPECT_EQ(Short(plan), "10>9:3");
  EXPECT_EQ(plan->score, Decimal(7));

  for (int roosts = 0; roosts < 2; ++roosts) Add(SkerraDynasties, Roost, 9);
  plan = PlanMarchAndAttackForExpansion(Board(), 7);
  // Each stronger force takes the place of the one before: three battles are foreseen.
  EXPECT_EQ(Short(plan), "10>9:4 SkerraDynasties@9");
}

TEST_F(OstrelPlans, RemoveTheAssetsOfOthersAndNeverTheirOwn) {
  Add(OstrelBryx, Workshop, 3);
  Deploy({{0, 5}});
  EXPECT_EQ(Short(PlanMarchAndAttackForRemoval(Board())), "none");

  Add(SkerraDynasties, Roost, 1);
  const auto plan = PlanMarchAndAttackForRemoval(Board());
  EXPECT_EQ(Short(plan), "0>1:2 SkerraDynasties@1");
  EXPECT_EQ(plan->score, 2 * 10 + Decimal(15) / 16 - 10);
}

TEST_F(OstrelPlans, AreCombinedOnlyWhereTheyDontClash) {
  const AttackOrders attack{&Node(1), SkerraDynasties};
  const MarchAndAttackPlan best{.label = "Removal", .firstMarch = Orders(0, 1, 2), .attack = attack, .score = 9};
  const MarchAndAttackPlan other{.label = "Protection", .firstMarch = Orders(4, 5, 1), .score = 3};
  const MarchAndAttackPlan both = other.CombinePlans(best);
  EXPECT_EQ(Short(both), "4>5:1 0>1:2 SkerraDynasties@1");
  EXPECT_EQ(both.label, "Protection+Removal");
  EXPECT_EQ(both.score, Decimal(9));

  // Set against the march of `best` from 0 to 1 and its attack, these share its origin, share its
  // destination, bring a second attack, already use both marches, or belong to another turn.
  // Merging must then return `best` unchanged.
  const MarchAndAttackPlan clashing[] = {
      {.firstMarch = Orders(0, 3, 1)},
      {.firstMarch = Orders(2, 1, 1)},
      {.firstMarch = Orders(4, 5, 1), .attack = attack},
      {.firstMarch = Orders(4, 5, 1), .secondMarch = Orders(5, 6, 1)},
      {.turn = 1, .firstMarch = Orders(4, 5, 1)},
  };
  for (const auto& plan : clashing) EXPECT_EQ(best.CombinePlans(plan).ToString(), best.ToString()) << Short(plan);
}

}  // namespace
}  // namespace ai::ostrel
