/*
 * Plays TutorialR02 as the trading company and checks points, funds and warriors at the end of the
 * learner's turns. Three players share the match, so those turns are 1, 4, 7 and 10. The win test
 * and the continuation test start matches of their own and share just the fixture's helpers.
 */
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/funds.h"
#include "tutorials/lesson_test.h"

namespace tutorials {
namespace {

using enum Factions;

class TradingLessonTest : public LessonTest {
 protected:
  EbblingCompanyPlayer& Trader() { return TraderOf(*match->playmat); }
  // Returns how many funds belong to the learner, to Ostrel Bryx and to the cult.
  std::vector<std::size_t> Funds() {
    // Counts the children of the trader's funds by owner. The order of the result is what the
    // expectations rely on: {2, 2, 1} means two of the learner's own, two of Ostrel Bryx and one
    // of the cult.
    const auto of = [&](Factions owner) { return FundsOf(owner, Trader().funds->Children()).size(); };
    return {of(EbblingCompany), of(OstrelBryx), of(VessaCult)};
  }
};

TEST_F(TradingLessonTest, TheFourTurnsAreAsTheirTextsSay) {
  StartLesson("TutorialR02");
  PlayThroughTurn(1);
  EXPECT_THAT(Funds(), ElementsAre(3, 0, 0));

  PlayThroughTurn(4);
  EXPECT_EQ(Points(EbblingCompany), 1);
  EXPECT_THAT(Funds(), ElementsAre(2, 2, 1));
  EXPECT_EQ(Warriors(VessaCult, Node(9)), 2) << "One has come by the river";

  PlayThroughTurn(7);
  EXPECT_EQ(Points(EbblingCompany), 5);
  EXPECT_THAT(Funds(), ElementsAre(2, 0, 3));
  EXPECT_EQ(Warriors(EbblingCompany, Node(1)), 2);
  EXPECT_EQ(Warriors(EbblingCompany, Node(6)), 1) << "A mercenary has fallen";

  PlayThroughTurn(10);
  EXPECT_EQ(Points(EbblingCompany), 7);
  EXPECT_EQ(Trader().FundCount(), 6);
  EXPECT_THAT(Goals(), IsEmpty());

  // No goal is open until the guided turns are over. The goal for points then starts from the
  // score already reached, 7 of 15, not from zero.
  FollowUntil([&] { return Ran().contains(1053); });
  EXPECT_THAT(Goals(), ElementsAre("101 7/15", "102 0/1"));
  EXPECT_THAT(Trader().GetAttributeValue(KavonAttributes::HiddenVisualElements, {}), IsEmpty());
  EXPECT_THAT(NeverRan(), IsEmpty());
  EXPECT_THAT(Standing(), IsEmpty());
}

TEST_F(TradingLessonTest, IsWonByPointsAndASecondPostWhileNobodyAttacksTheLearner) {
  for (int seed = 1; seed <= 3; ++seed) {
    SCOPED_TRACE(seed);
    StartLesson("TutorialR02", seed);
    EXPECT_TRUE(PlayToTheEnd());
    // The score at the end differs between seeds, so just the maximum and the "done" are compared.
    EXPECT_THAT(Goals(), ElementsAre(testing::EndsWith("/15 done"), "102 1/1 done"));
    EXPECT_THAT(NeverRan(), IsEmpty());
    EXPECT_THAT(Log(), Not(Contains(testing::HasSubstr("attacks Ebbling Company"))));
  }
}

TEST_F(TradingLessonTest, MayBeLeftAndContinued) {
  ExpectLeavingMakesNoDifference("TutorialR02", 11);
  EXPECT_THAT(Standing(), IsEmpty());
}

}  // namespace
}  // namespace tutorials
