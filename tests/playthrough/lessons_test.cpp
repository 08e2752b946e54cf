#include <gmock/gmock.h>

#include <string>

#include "support/menus/scenario_test.h"

namespace client::menus {
namespace {

using match::Hands;
using match::ScriptedPlayer;

struct PlayedLesson {
  std::string scenario;
  // The key of the last dialog that every learner gets.
  std::string lastWords;
  // The second run leaves and continues four times, after each so many questions.
  int sitting = 5;
  // One with which the computer's advice soon reaches the goal.
  int seed = 1;
  // In the first run.
  Hands hands = Hands::Pointer;
  bool strays = false;
};

const PlayedLesson playedLessons[] = {
    {.scenario = "Tutorial01", .lastWords = "tutorial1.destroyroost", .seed = 2},
    {.scenario = "Tutorial02", .lastWords = "tutorial2.playerturn3.sendoff", .sitting = 11, .seed = 2},
    {.scenario = "Tutorial03",
     .lastWords = "tutorial3.turnfour.goal.1",
     .sitting = 11,
     .seed = 2,
     .hands = Hands::Gamepad},
    {.scenario = "Tutorial04", .lastWords = "tutorial4.organize.training.supply", .sitting = 7, .seed = 3},
    {.scenario = "Tutorial05", .lastWords = "tutorial5.goaltocomplete", .sitting = 9, .hands = Hands::Keys},
    {.scenario = "MechaTutorial", .lastWords = "Tickwell.tutorial.ending", .sitting = 11, .seed = 2, .strays = true},
    {.scenario = "TutorialR01", .lastWords = "vct.t4.off.rails"},
    {.scenario = "TutorialR02", .lastWords = "ebt.off.rails", .seed = 2},
    {.scenario = "Practice", .lastWords = "practice.openingLine", .sitting = 11},
};

class LessonPlaythrough : public ScenarioTest, public testing::WithParamInterface<PlayedLesson> {
 protected:
  void win(int sitting) {
    const PlayedLesson& lesson = GetParam();
    const Plan plan{.scenario = lesson.scenario, .seed = lesson.seed, .sitting = sitting};
    const bool hasGoal = lesson.scenario != "Practice";  // which is never done with, and may be lost
    const bool won = hasGoal ? Win(plan, player) : Play(plan, player);
    EXPECT_THAT(player.DialogsRead(), testing::Contains(testing::StrCaseEq(lesson.lastWords)));
    if (!hasGoal) return;

    ASSERT_TRUE(won);
    LaunchToLanding();
    EXPECT_TRUE(At(OpenMenuOf(lesson.scenario) + "/Completed").ActiveInHierarchy());
  }

  ScriptedPlayer player{GetParam().seed};
};

TEST_P(LessonPlaythrough, InOneSitting) {
  player.hands = GetParam().hands;
  player.strays = GetParam().strays;
  win(0);
}

TEST_P(LessonPlaythrough, WithBreaks) { win(GetParam().sitting); }

INSTANTIATE_TEST_SUITE_P(, LessonPlaythrough, testing::ValuesIn(playedLessons),
                         [](const auto& each) { return each.param.scenario; });

}  // namespace
}  // namespace client::menus
