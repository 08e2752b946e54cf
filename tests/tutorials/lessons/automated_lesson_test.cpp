/*
 * Plays the automated opponents' lesson with several seeds and checks that all its explanations
 * come in turn 0, before the learner plays on to a win at ten points. A second test leaves and
 * reloads the lesson through turn 1.
 */
#include <algorithm>

#include "game/attributes.h"
#include "tutorials/lesson_test.h"

namespace tutorials {
namespace {

using enum Factions;

using AutomatedLessonTest = LessonTest;

TEST_F(AutomatedLessonTest, ExplainsAllInTheOpponentsFirstTurnAndIsWonWithTenPoints) {
  for (int seed = 1; seed <= 3; ++seed) {
    SCOPED_TRACE(seed);
    StartLesson("MechaTutorial", seed);
    PlayThroughTurn(0);
    EXPECT_THAT(NeverRan(), IsEmpty());
    EXPECT_THAT(Standing(), IsEmpty());
    EXPECT_THAT(Goals(), ElementsAre("101 0/10"));
    const auto magnifies = std::ranges::find(shown, "PromptZarqEntity{0}", &KavonTutorialAction::name);
    // The iterator is used in the next line, so the test has to stop here if the step was never
    // shown.
    ASSERT_NE(magnifies, shown.end());
    EXPECT_EQ(ArchID(Find(magnifies->entity)), archetypes::MechanicalOstrelSturdy);

    ASSERT_TRUE(PlayToTheEnd());
    // The last action may score several points at once, so the total can pass ten.
    EXPECT_THAT(Points(SkerraDynasties), testing::AllOf(testing::Ge(10), testing::Lt(16)));
  }
}

TEST_F(AutomatedLessonTest, MayBeLeftAndContinuedWithItsTooltips) {
  ExpectLeavingMakesNoDifference("MechaTutorial", 1);
  EXPECT_THAT(match->playmat->GetAttributeValue(KavonAttributes::TutorialDisabledActions, {}), IsEmpty());
}

}  // namespace
}  // namespace tutorials
