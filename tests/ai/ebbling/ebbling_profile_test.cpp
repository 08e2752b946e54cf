/*
 * Tests of the computer player for the trading faction: what it thinks its funds, posts and guards
 * are worth, which abilities it ranks highest, and what prices it asks. Each test lays out a
 * nearly bare board, then either queries the profile directly or lets the computer play with
 * PlayDaylight and looks at the board afterwards. Best moves the game to daylight by itself,
 * because it ranks the question that is asked there. IAIProfile::make is shared by the whole
 * process, so the constructor registers it and the destructor clears it again.
 */
#include "ai/ebbling/ebbling_company_ai_profile.h"
#include "ai/ebbling/ebbling_pricing.h"
#include "ai/register.h"
#include "engine/tc_attributes.h"
#include "game/abilities/kavon_ability.h"
#include "game/factions/ebbling/trader_test.h"

namespace ai {
namespace {

using namespace abilities;

// A trader at the hard level, at which the computer makes no mistakes.
class TraderComputer : public TraderTest {
 protected:
  TraderComputer() {
    RegisterAI();
    StartHard();
  }
  ~TraderComputer() override { IAIProfile::make = nullptr; }

  void StartHard(const std::vector<Factions>& others = {Them}) {
    StartBare(others);
    Me().SetAttribute(KavonAttributes::AILevel, AIConstants::Hard);
  }
  // Throws std::bad_cast if the seat has some other profile, so a wrong registration fails at the
  // first use.
  EbblingCompanyAIProfile& Profile() { return dynamic_cast<EbblingCompanyAIProfile&>(*Me().aiProfile); }
  // Two warriors go with each post. PutPosts alone leaves a post without guards, and some tests
  // depend on that difference.
  void Guard(const std::vector<int>& clearings) {
    PutPosts(clearings);
    for (int index : clearings) PutWarriors(Us, 2, Node(index));
  }
  void SetPoints(int points) { Me().SetAttribute(KavonAttributes::VictoryPoints, points); }

  // Works on a new question object made from the pending one, and enters daylight on each call, so
  // a test may change the board between two calls and compare the ranks.
  std::shared_ptr<AIChoiceSelectionWithTargets> Best(const AbilityID& ability) {
    Daylight();
    const auto question = Make<SelectionWithTargetsRequired>(Question<SelectionWithTargetsRequired>());
    return Profile().GetBestAbilityChoice(*question, KavonAIChoiceContext(Me(), question), ability);
  }
  void PlayDaylight() {
    // The seat is handed over before daylight begins, so that the computer answers from its first
    // question on; up to here the test controls the seat.
    Me().SetAttribute(TCAttributes::IsAIPlayer, true);
    Daylight();
  }
  // Goes to turn 8, and records how many services were sold in the turn before.
  void SetSales(const OrderedMap<EbblingService, int>& sold) {
    match->playmat->SetAttribute(TCAttributes::OnTurn, 8);
    Me().SetAttribute(KavonAttributes::RecordedBoughtServicesThisGame,
                      OrderedMap<int, OrderedMap<EbblingService, int>>{{7, sold}});
  }
};

TEST_F(TraderComputer, PricesAFundByTheDividendsThatItWouldBring) {
  Fund(5);
  EXPECT_EQ(Profile().CostOfUsingFund(1, true), 5);
  EXPECT_EQ(Profile().CostOfUsingFund(2, false), 0);
  Guard({5});
  // Five funds hold two pairs and an odd one. Giving up one breaks no pair and costs 0, but giving
  // up two leaves three, which is one pair fewer, and costs 3.
  EXPECT_EQ(Profile().CostOfUsingFund(1, false), 0);
  EXPECT_EQ(Profile().CostOfUsingFund(2, false), 3);
  Fund(1, Them);
  EXPECT_EQ(Profile().CostOfUsingFund(1, true), 7);

  Guard({7});
  EXPECT_EQ(Profile().CostOfUsingFund(1, true), 4 + 20) << "two posts are safe: it hoards";
  // There are six funds now, three pairs. At 27 points their dividends would reach 30, so giving
  // up even one fund costs the win.
  SetPoints(27);
  EXPECT_EQ(Profile().CostOfUsingFund(1, false), 400) << "the dividends would win";
  // Three enemies now face the two guards in 7, which leaves one safe post, too few for hoarding.
  PutWarriors(Them, 3, Node(7));
  EXPECT_FALSE(Profile().ShouldHoardFunds());
}

TEST_F(TraderComputer, SprintsWhenTradePostsWin) {
  // Only one fox post is left. If clearing 5 got it, the funds of the player who rules 7 would be of no use.
  PutPosts({0, 10});
  PutWarriors(Us, 1, Node(5));
  PutWarriors(Them, 1, Node(7));
  PutWarriors(Us, 1, Node(9));
  Fund(2);
  Fund(2, Them);
  SetPoints(25);
  // At 25 points the posts within reach don't suffice, so there is no sprint. One point more makes
  // 7 and 9 enough, and the plan passes over 5 although a warrior stands there.
  EXPECT_THAT(Profile().SprintToFinish(), IsEmpty());
  SetPoints(26);
  Daylight();
  EXPECT_THAT(Profile().SprintToFinish(), ElementsAre(&Node(7), &Node(9)));
  PlayDaylight();
  EXPECT_EQ(match->Winner(), Me().accountID);
}

TEST_F(TraderComputer, JudgesItsProgressAlsoWhenTradePostsAloneWouldDo) {
  PutPosts({5, 7, 10});
  SetPoints(12);
  EXPECT_EQ(Profile().FactionSpecificProgressTowardsVictory(), 13 - 12);
  // Now 6 points are missing. The first term falls from 13 to 2 while the 12 points held are still
  // subtracted, so the result goes from 1 to -10.
  Me().tpMatchInitData->scoreToWin = 18;
  EXPECT_EQ(Profile().FactionSpecificProgressTowardsVictory(), 2 - 12);
}

TEST_F(TraderComputer, ValuesGuardsAndLeavesSomeBehind) {
  PutWarriors(Us, 5, Node(5));
  PutWarriors(Them, 1, Node(5));
  Daylight();
  EXPECT_EQ(Profile().ValueOfClearing(Node(5), 0), -10 + 1);
  // Without a post one warrior of five stays behind; once a post stands here, three do.
  EXPECT_EQ(Profile().GetWarriorsToMove(Node(5), 5), 4);
  PutPosts({5});
  // 6.9 ln 6 is about 12.36; less 6 that leaves 6.36, which counts as 6, and the partner makes it
  // 7.
  EXPECT_EQ(Profile().ValueOfClearing(Node(5), 0), 6 + 1) << "6.9 ln 6 - 6, and a partner";
  EXPECT_EQ(Profile().GetWarriorsToMove(Node(5), 5), 2);
}

TEST_F(TraderComputer, WantsItsFirstTradePostsMostAndNoneWhileOneIsInDanger) {
  Fund(3);
  PutWarriors(Us, 1, Node(2));
  PutWarriors(Us, 1, Node(6));
  const auto first = Best(EbblingEstablishTradePostAbility);
  EXPECT_EQ(first->FirstResponse(), Node(6).entityID);
  EXPECT_EQ(first->rank, 10 + 10 + 5 - 5);
  // With one guarded post standing, the second term falls from 10 to 7 and the deduction grows
  // from 5 to 7, so the rank drops from 20 to 15.
  Guard({5});
  EXPECT_EQ(Best(EbblingEstablishTradePostAbility)->rank, 10 + 7 + 5 - 7);
  // This post has no guards. Founding another one falls below zero, and recruiting picks 9 to
  // cover it.
  PutPosts({9});
  EXPECT_EQ(Best(EbblingEstablishTradePostAbility)->rank, -1);
  EXPECT_EQ(Best(EbblingRecruitAbility)->FirstResponse(), Node(9).entityID);
}

TEST_F(TraderComputer, RecruitsBeforeTheBattleThatItWouldFight) {
  Fund(2, Them);
  PutWarriors(Us, 2, Node(9));
  for (int wood = 0; wood < 3; ++wood) PutToken(Them, TokenTypes::Wood, Node(9));
  const int battle = Best(EbblingBattleAbility)->rank;
  ASSERT_GT(battle, 0);
  // Exactly one above the battle, so that recruiting is chosen first and the new warrior can take
  // part.
  EXPECT_EQ(Best(EbblingRecruitAbility)->rank, battle + 1);
  PutWarriors(Us, 1, Node(9));
  EXPECT_LT(Best(EbblingRecruitAbility)->rank, 0);
}

TEST_F(TraderComputer, GoesWhereItRulesOnlyWithAllTheWarriorsThatItMoves) {
  PutWarriors(Us, 3, Node(3));
  Fund(1);
  PlayDaylight();
  EXPECT_EQ(Warriors(Us, Node(0)), 3) << "a single warrior would rather go to clearing 5";
}

TEST_F(TraderComputer, ComesBackOnceItWasDrivenOffTheMap) {
  Fund(5);
  PlayDaylight();
  EXPECT_THAT(Me().GetAreasWithWarriors(), Not(IsEmpty()));
}

TEST_F(TraderComputer, CommitsAnOddFundAndKeepsTheEvenOnes) {
  Guard({5, 7});
  SetHand(Us, std::vector(4, archetypes::AmbushBird));
  Fund(5);
  PlayDaylight();
  // The fifth fund completes no pair, so it is spent on a fifth card, while the other four keep
  // their two pairs.
  EXPECT_EQ(Me().FundCount(), 4);
  EXPECT_EQ(Count(Me().hand), 5);
}

TEST_F(TraderComputer, LosesItsOwnFundsFirstAndTheLeadersLast) {
  StartHard({Them, Factions::SkerraDynasties});
  Player(Them).SetAttribute(KavonAttributes::VictoryPoints, 20);
  Fund(2, Them);
  Fund(1, Factions::SkerraDynasties);
  Fund(1);
  Entity& post = PutToken(Us, TokenTypes::TradePost, Node(5));
  Me().SetAttribute(KavonAttributes::EbblingLostTradePosts, std::vector{post.entityID});
  Me().SetAttribute(TCAttributes::IsAIPlayer, true);
  JumpTo(Them);
  // One lost post costs half of the four funds. Its own warrior goes first, then the one of the
  // Dynasties; both warriors of Them, who lead with 20 points, stay.
  EXPECT_EQ(Me().FundCount(), 2);
  EXPECT_EQ(Warriors(Them, *Me().funds), 2);
}

TEST_F(TraderComputer, RaisesItsPricesWithDemand) {
  struct Case {
    int capital, sold, base;
  };
  // Rows must be sorted by capital, because the loop only adds the funds that are missing. The
  // first row restarts with three opponents, and the later rows go on in that match.
  for (const Case& row : {Case{3, 6, 2}, {7, 2, 2}, {7, 3, 3}, {7, 5, 3}, {7, 6, 4}, {10, 3, 4}}) {
    if (row.capital == 3) StartHard({Them, Factions::SkerraDynasties, Factions::FenlowAlliance});
    Fund(row.capital - Me().FundCount());
    SetSales({{HandCard, row.sold}});
    EXPECT_EQ(EbblingPricing::BaseServicePrice(Profile()), row.base) << row.capital << " " << row.sold;
  }
}

TEST_F(TraderComputer, PricesEachServiceByItsShare) {
  match->playmat->SetAttribute(TCAttributes::OnTurn, 0);
  SetHand(Us, {archetypes::AmbushBird});
  EXPECT_EQ(EbblingPricing::ChoosePrices(Profile()), Prices(3, 1, 2));
  SetHand(Us, {});
  SetSales({{HandCard, 1}});
  EXPECT_EQ(EbblingPricing::ChoosePrices(Profile()), Prices(1, 1, 1));
  SetSales({{HandCard, 7}, {Riverboats, 2}, {Mercenaries, 1}});
  EXPECT_EQ(EbblingPricing::ChoosePrices(Profile()), Prices(2, 2, 2));
  // Both this case and the one before have ten sales. Seven cards of ten leave all prices at 2,
  // but seven riverboats of ten raise theirs to 3: each service is measured against a usual share
  // of its own.
  SetSales({{HandCard, 3}, {Riverboats, 7}});
  EXPECT_EQ(EbblingPricing::ChoosePrices(Profile()), Prices(1, 3, 1));
}

}  // namespace
}  // namespace ai
