/*
 * Runs single beats and small scripts in a match that has no lesson of its own, and reads back
 * goals, events, disabled names and shown steps. The fixture starts the board of Tutorial01 under
 * another scenario name and watches three objective events. Tests hand beats to Do, which performs
 * them on the spot while the rules wait for an answer. State carries over from one Do to the next
 * within a test, so their order matters.
 */
#include "tutorials/script/screenplay.h"

#include "engine/actions/decorators.h"
#include "engine/actions/events.h"
#include "tutorials/lesson_test.h"
#include "tutorials/lessons/intruders.h"

// Tests the building blocks of lesson scripts one by one, on the board of the first lesson.
namespace tutorials {
namespace {

using enum Factions;

class Screenplay : public LessonTest {
 protected:
  Screenplay() {
    const auto preset = Preset("Tutorial01");
    // Under this name the match gets the board of the first lesson but not its script, so just the
    // beats of the test act on it.
    preset->scenarioName = "Unscripted";
    Start(preset);
    Watch({"Objective_Changed", "Objective_Completed", "Objective_Completed_1"});
  }

  Stage Here() { return {*match, Player(OstrelBryx)}; }
  // Runs an action while the rules wait for an answer.
  void Do(ActionPtr action) { match->Run("script", WithContext(std::move(action), *match->playmat)); }
  // The stage is made anew for each call, with Ostrel Bryx as the learner.
  void Do(std::vector<Beat> beats) { Do(Perform(std::move(beats), Here())); }

  void SetPoints(int points) { Player(OstrelBryx).SetAttribute(KavonAttributes::VictoryPoints, points); }
  bool AreTasksDone() { return match->playmat->GetAttributeValue(KavonAttributes::CompletedScenarioTasks, false); }
  static Objective Goal(int id, int max) { return {id, "tutorial1.goal.clearings", 0, max}; }
};

TEST_F(Screenplay, ACountCompletesItsGoalOnceAndMayOpenItAgain) {
  // Neither goal exists yet, so both beats have to pass without an event.
  Do({UpdateScoreForObjective(1), IncrementAndCompleteObjective(1)});
  EXPECT_THAT(Events(), IsEmpty());

  SetPoints(2);
  // Goal 1 starts at the present score, 2 of 2, but is not done before an update looks at it.
  Do({SetObjectiveWithCurrentScore(Goal(1, 2)), SetObjective(Goal(2, 1))});
  EXPECT_THAT(Goals(), ElementsAre("1 2/2", "2 0/1"));
  for (int time = 0; time < 2; ++time) {
    Do({UpdateScoreForObjective(1)});
    // The second update sends the same events again, yet goal 1 is entered among the completed
    // ones a single time.
    EXPECT_THAT(Events(), ElementsAre("Objective_Changed", "Objective_Completed", "Objective_Completed_1"));
  }
  EXPECT_THAT(match->playmat->GetAttributeValue(KavonAttributes::CompletedObjectives, {}), ElementsAre(1));
  EXPECT_FALSE(AreTasksDone());

  // A score that falls from 2 to 1 takes the "done" away again and shows 1/2.
  SetPoints(1);
  Do({UpdateScoreForObjective(1)});
  EXPECT_THAT(Events(), ElementsAre("Objective_Changed"));
  EXPECT_THAT(Goals(), ElementsAre("1 1/2", "2 0/1"));
}

TEST_F(Screenplay, AnIncrementMayPassTheMaximumButStopsThere) {
  Do({SetObjective(Goal(1, 3)), IncrementAndCompleteObjective(1, 2)});
  EXPECT_THAT(Goals(), ElementsAre("1 2/3"));
  Told();
  // The first step goes from 2 to 4, past the maximum of 3, and completes the goal. The second
  // would make 5 but is ignored, because the goal has reached its maximum.
  Do({IncrementAndCompleteObjective(1, 2), IncrementAndCompleteObjective(1)});
  EXPECT_THAT(Goals(), ElementsAre("1 4/3 done"));
  EXPECT_TRUE(AreTasksDone());
  EXPECT_THAT(Told(), Contains("UpdatedObjectives {").Times(3));
}

TEST_F(Screenplay, GoalsThatWereRemovedDontStandInForOpenOnes) {
  // Goals 1 and 2 get completed while 2 and 3 remain. Comparing bare counts would find two of each
  // and call the tasks done, although goal 3 is open.
  Do({SetObjective(Goal(1, 1)), SetObjective(Goal(2, 1)), IncrementAndCompleteObjective(1), RemoveObjective({1}),
      SetObjective(Goal(3, 1)), IncrementAndCompleteObjective(2)});
  EXPECT_THAT(Goals(), ElementsAre("2 1/1 done", "3 0/1"));
  EXPECT_FALSE(AreTasksDone());
}

TEST_F(Screenplay, ALessonIsWonByAllOfItsWinningGoalsAndNotByPoints) {
  Do(GetLessonAction({.wonBy = {1, 2}, .opening = {SetObjective(Goal(1, 30)), SetObjective(Goal(2, 1))}}, *match,
                     /*isResume=*/false));
  // Thirty points complete goal 1 but must not end the match while goal 2 is open.
  SetPoints(30);
  Do({UpdateScoreForObjective(1)});
  EXPECT_FALSE(match->WinnerExists());
  Do({IncrementAndCompleteObjective(2)});
  EXPECT_TRUE(match->WinnerExists());
}

TEST_F(Screenplay, CuesRunFromTheTopDownOnceTheirPremisesHold) {
  const auto mark = [](int id) { return std::vector<Beat>{WaitForContinue(id)}; };
  const auto ring = [&] {
    shown.clear();
    Do(FireEvent("Bell", *match));
    std::vector<int> ids;
    for (const KavonTutorialAction& step : shown) ids.push_back(step.id.value());
    return ids;
  };
  // The first bell runs 1002, the unnumbered cue and 1000. Cue 1003 stands above 1000 and so finds
  // its premise unmet until the second bell. Cue 1001 stands below 1000, but it also needs turn 0
  // to be over, which doesn't happen here.
  Do(GetLessonAction({.cues = {Once(1002, "Bell", mark(1)), Once(1003, {"Bell", OnTurn(0), HasRun(1000)}, mark(2)),
                               Always("Bell", mark(3)), EveryTime(1000, "Bell", mark(4)),
                               Once(1001, {"Bell", HasRun(1000), AfterTurn(0)}, mark(5))}},
                     *match, /*isResume=*/false));
  EXPECT_THAT(ring(), ElementsAre(1, 3, 4));
  EXPECT_THAT(ring(), ElementsAre(2, 3, 4));
  EXPECT_THAT(ring(), ElementsAre(3, 4));
  // The cue made with Always has no number and leaves no record. The others are listed by number,
  // not in the order they ran.
  EXPECT_THAT(Ran(), ElementsAre(1000, 1002, 1003));
}

TEST_F(Screenplay, EnablingTakesAwayEveryCopyOfAName) {
  const auto disabled = [&] { return match->playmat->GetAttributeValue(KavonAttributes::TutorialDisabledActions, {}); };
  Do({Disable(Playmat, {"Tooltips", "Undo"}), Disable(Playmat, {"Tooltips"})});
  EXPECT_THAT(disabled(), ElementsAre("Tooltips", "Undo", "Tooltips"));
  // Both copies of "Tooltips" go at once, and "Craft", which was never disabled, does no harm.
  Do({Reenable(Playmat, {"Tooltips", "Craft"})});
  EXPECT_THAT(disabled(), ElementsAre("Undo"));
}

TEST_F(Screenplay, AStepFindsItsSubjectWhenItIsSent) {
  // The same beat is performed twice. It is made before the fox card is in the hand, so a subject
  // looked up at this point would be missing both times.
  const Beat pointAtCard = CallToAction(1, TutorialConstants::ZarqEntity).On(HandCard(archetypes::AmbushFox));
  Do({pointAtCard});
  const std::vector<Entity*> hand = SetHand(OstrelBryx, {archetypes::AmbushBird, archetypes::AmbushFox});
  Do({pointAtCard});
  EXPECT_FALSE(shown.at(0).entity);
  EXPECT_EQ(shown.at(1).entity, hand[1]->entityID);
}

TEST_F(Screenplay, TheSkerraComeNextToTheLearnerAndRuleThere) {
  // Only clearing 10 stays free.
  for (int index : {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 11}) PutWarriors(OstrelBryx, 2, Node(index));
  // The warriors were put down behind the back of the rules, so the pending question is renewed
  // before the script acts.
  AskAgain();
  Do({SkerraWarriorArrives});
  EXPECT_EQ(SkerraWarriorsClearing(Here()), &Node(10));
  EXPECT_EQ(Node(10).GetAttributeValue(KavonAttributes::RulingFaction), SkerraDynasties);

  // No clearing gets two roosts, and the second has to go where the learner rules.
  Do({SetObjective(Goal(1, 3)), SkerraRoostArrives, SkerraRoostArrives, UpdateScoreForRoosts(1)});
  EXPECT_THAT(Clearings(Player(SkerraDynasties).GetActiveBuildings(BuildingTypes::Roost)), Contains(10).Times(1));
  // Both roosts count, 2 of 3, though just one of them stands in clearing 10.
  EXPECT_THAT(Goals(), ElementsAre("1 2/3"));
}

}  // namespace
}  // namespace tutorials
