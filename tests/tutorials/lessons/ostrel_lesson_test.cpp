/*
 * Plays Tutorial02 from the learner's side and compares the board, the goals and the steps still
 * on screen with what the texts promise. One test follows the script turn by turn, one plays to
 * the end with three seeds, and two leave the straight path by declining or reloading. The learner
 * has the even turns and the Skerra the odd ones, which is why the turn numbers passed to
 * PlayThroughTurn matter.
 */
#include "tutorials/lesson_test.h"

namespace tutorials {
namespace {

using enum Factions;
using testing::IsSubsetOf;

using OstrelLessonTest = LessonTest;

TEST_F(OstrelLessonTest, TheFirstFourTurnsAreAsTheirTextsSay) {
  StartLesson("Tutorial02");
  PlayThroughTurn(0);
  EXPECT_THAT(Goals(), ElementsAre("201 2/12"));
  EXPECT_EQ(Player(OstrelBryx).GetActiveBuildings(BuildingTypes::Recruiter).size(), 2u);
  for (int clearing : {5, 10}) EXPECT_EQ(Warriors(OstrelBryx, Node(clearing)), 3);
  EXPECT_EQ(Warriors(OstrelBryx, Node(3)), 0);
  EXPECT_EQ(Node(3).GetRulingFaction(/*includeMercenaries=*/false), OstrelBryx);

  // The Skerra have had their turn.
  ASSERT_TRUE(IsAt("FieldHospitalSelection"));
  EXPECT_EQ(Warriors(OstrelBryx, Node(4)), 0);
  PlayThroughTurn(2);
  EXPECT_EQ(Warriors(OstrelBryx, Node(2)), 2);
  EXPECT_THAT(Goals(), ElementsAre("201 5/12", "202 2/2 done"));

  ASSERT_TRUE(IsAt("ChooseAmbushCards"));
  EXPECT_EQ(Warriors(SkerraDynasties, Node(5)), 5);
  // Undo stays barred through the ambush of turn 3 and comes back by the time cue 1033 has run.
  EXPECT_FALSE(Player(OstrelBryx).NotDisabled("Undo"));
  PlayThroughTurn(3);
  EXPECT_EQ(Warriors(SkerraDynasties, Node(5)), 3);
  EXPECT_EQ(Warriors(OstrelBryx, Node(5)), 1);
  FollowUntil([&] { return Ran().contains(1033); });
  EXPECT_TRUE(Player(OstrelBryx).NotDisabled("Undo"));
  EXPECT_THAT(NeverRan(), ElementsAre(1034));
  EXPECT_THAT(Standing(), IsEmpty());
}

TEST_F(OstrelLessonTest, IsWonWithTwelvePointsWhateverTheSkerraThink) {
  for (int seed = 1; seed <= 3; ++seed) {
    SCOPED_TRACE(seed);
    StartLesson("Tutorial02", seed);
    ASSERT_TRUE(PlayToTheEnd());
    EXPECT_THAT(Points(OstrelBryx), testing::AllOf(testing::Ge(12), testing::Lt(20)));
    // Cue 1034 may run or not, depending on the game, so it is tolerated here, while any other cue
    // left over fails.
    EXPECT_THAT(NeverRan(), IsSubsetOf({1034}));
  }
}

TEST_F(OstrelLessonTest, AnOverworkThatIsCalledOffIsAskedForAgain) {
  StartLesson("Tutorial02");
  FollowUntil([&] { return Ran().contains(1022); });
  Use(abilities::BuildAbility, {&Node(1)});
  ChooseButton(/*sawmill*/ 1);
  Follow();
  ASSERT_TRUE(IsAt("OverworkAbility"));
  Decline();
  // Declining brings steps 29 and 30 back on screen. They have to be gone once the overwork has
  // been done after all.
  EXPECT_THAT(Standing(), ElementsAre(29, 30));
  PlayThroughTurn(2);
  EXPECT_THAT(Goals(), Contains("202 2/2 done"));
  EXPECT_THAT(Standing(), IsEmpty());
}

TEST_F(OstrelLessonTest, MayBeLeftAndContinued) {
  ExpectLeavingMakesNoDifference("Tutorial02", 3);
  EXPECT_THAT(Standing(), IsEmpty());
}

}  // namespace
}  // namespace tutorials
