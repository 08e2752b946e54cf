/*
 * Follows the cult's lesson turn by turn and compares gardens, acolytes, warriors and points with
 * what its texts say. Further tests win it with several seeds, check that points alone don't end
 * it early, and leave and reload it. The helpers look up the cult anew on each call, so they stay
 * valid after a reload or a new start.
 */
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/match/prompts.h"
#include "tutorials/lesson_test.h"

namespace tutorials {
namespace {

using enum Factions;

class CultLessonTest : public LessonTest {
 protected:
  VessaCultPlayer& Cult() { return CultOf(*match->playmat); }
  int Acolytes() { return static_cast<int>(Cult().acolytes->Children().size()); }
  int Gardens(int clearing) { return static_cast<int>(Pieces(VessaCult, PieceTypes::Building, Node(clearing)).size()); }
  // Stops at the first question after the cue has run, so the board may have changed since the cue
  // itself.
  void FollowUntilCue(int number) {
    FollowUntil([&] { return Ran().contains(number); });
  }
};

TEST_F(CultLessonTest, TheFourTurnsAreAsTheirTextsSay) {
  StartLesson("TutorialR01");
  EXPECT_EQ(Cult().OutcastSuit(), Suits::Invalid);
  EXPECT_EQ(Warriors(VessaCult, Node(2)), 4);

  // Stops at the learner's first question in turn 2 or later, which has to be the one about the
  // outcast.
  PlayThroughTurn(1);
  EXPECT_EQ(Prompt(), Prompts::Outcast);
  EXPECT_EQ(Gardens(2), 2);
  EXPECT_EQ(Points(VessaCult), 2);
  EXPECT_EQ(Acolytes(), 2);
  EXPECT_EQ(Cult().HandOfSuit(Suits::Bird).size(), 2u);

  PlayThroughTurn(3);
  EXPECT_EQ(Points(VessaCult), 5);
  EXPECT_EQ(Cult().OutcastSuit(), Suits::Rabbit);
  EXPECT_EQ(Gardens(3), 1);
  EXPECT_EQ(Warriors(OstrelBryx, Node(3)), 2);

  // Still within the turn reached above. In clearing 3, the two warriors of Ostrel Bryx must have
  // given way to one of the cult.
  FollowUntil([&] { return IsAt(Prompts::Discard); });
  EXPECT_EQ(Warriors(OstrelBryx, Node(3)), 0);
  EXPECT_EQ(Warriors(VessaCult, Node(3)), 1);
  EXPECT_EQ(Cult().hand->Children().size(), 7u);

  PlayThroughTurn(5);
  EXPECT_EQ(Cult().OutcastType(), OutcastTypes::Hated);
  EXPECT_EQ(Acolytes(), 3);
  EXPECT_THAT(Goals(), IsEmpty());

  FollowUntilCue(1036);
  EXPECT_EQ(Gardens(8), 1);
  EXPECT_EQ(Cult().GetCardsForScoring().size(), 2u);
  // There was no goal at the previous stop, so it must have been set in between, with the points
  // scored so far already counted.
  EXPECT_THAT(Goals(), ElementsAre("101 6/12"));
  EXPECT_THAT(NeverRan(), IsEmpty());
  EXPECT_THAT(Standing(), IsEmpty());
}

TEST_F(CultLessonTest, IsWonAtTwelvePoints) {
  for (int seed = 1; seed <= 3; ++seed) {
    SCOPED_TRACE(seed);
    StartLesson("TutorialR01", seed);
    EXPECT_TRUE(PlayToTheEnd());
    EXPECT_GE(Points(VessaCult), 12);
    EXPECT_THAT(NeverRan(), IsEmpty());
  }
}

TEST_F(CultLessonTest, PointsWinOnlyOnceTheGoalIsSet) {
  const auto preset = Preset("TutorialR01");
  // The learner has the points for the win from the start, so only the missing goal can keep the
  // match going.
  preset->GetPlayerInitData(VessaCult)->startingVP = 12;
  StartLesson(preset);
  FollowUntilCue(1035);
  ASSERT_FALSE(IsOver());
  // One answer after cue 1035 must be enough to end the match.
  Follow();
  ASSERT_TRUE(IsOver());
  // The match is already over, so this only checks that the learner is the winner.
  EXPECT_TRUE(PlayToTheEnd());
}

TEST_F(CultLessonTest, MayBeLeftAndContinued) {
  ExpectLeavingMakesNoDifference("TutorialR01", 6);
  EXPECT_THAT(Cult().GetAttributeValue(KavonAttributes::HiddenVisualElements, {}), IsEmpty());
  EXPECT_THAT(Standing(), IsEmpty());
}

}  // namespace
}  // namespace tutorials
