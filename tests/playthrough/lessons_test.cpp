#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <string>

#include "client/match/host/exit_match.h"
#include "client/match/host/local_host.h"
#include "engine/match/save_data.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "game/match/kavon_match.h"
#include "runtime/entropy.h"
#include "support/menus/scenario_test.h"
#include "tutorials/register.h"

namespace client::menus {
namespace {

using match::Hands;
using match::ScriptedPlayer;

struct PlayedLesson {
  std::string scenario;
  // The key of the last dialog that every learner gets.
  std::string lastWords;
  // The key of a dialog that is only shown beside a certain question.
  std::string advice;
  // In the second run the player leaves and continues four times, each time after this many questions.
  int sitting = 5;
  // A seed with which the computer's advice soon reaches the goal.
  int seed = 1;
  // How the scripted player plays the first run.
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
    {.scenario = "Tutorial05",
     .lastWords = "tutorial5.goaltocomplete",
     .advice = "firsttime.damage",
     .sitting = 9,
     .hands = Hands::Keys},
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
    const bool hasGoal = lesson.scenario != "Practice";  // practice is never completed, and may be lost
    const bool won = hasGoal ? Win(plan, player) : Play(plan, player);
    EXPECT_THAT(player.DialogsRead(), testing::Contains(testing::StrCaseEq(lesson.lastWords)));
    if (!lesson.advice.empty()) EXPECT_THAT(player.DialogsRead(), testing::Contains(lesson.advice));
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

class LessonInPieces : public ScenarioTest, public testing::WithParamInterface<const char*> {};

// Two learners: one reads on, the other leaves after each dialog.
TEST_P(LessonInPieces, SaysAllOfItOnceToOneWhoKeepsLeaving) {
  constexpr int dialogs = 8;
  const Plan plan{.scenario = GetParam(), .seed = 2};
  tutorials::RegisterTutorials(tutorials::Hints::Told);
  std::vector<std::string> told[2];
  for (const bool leaves : {false, true}) {
    entropy::Fix(plan.seed);
    ScriptedPlayer learner{plan.seed};
    learner.takesAdvice = true;
    std::vector<std::string>& notes = told[leaves];
    for (int sittings = 0; std::ssize(notes) < dialogs && sittings < 40; ++sittings) {
      Enter(plan);
      const auto view = [] {
        const auto& host = Finder::FindOrThrow<match::KavonVarneMatch>();
        return host.Rules().saveData->playerStates.begin()->second;
      };
      const std::size_t before = notes.size();
      learner.pauseWhen = [&] {
        notes = view().told.value();
        // Leaves out the calls to action, because a learner who comes back has to open a page again.
        std::erase_if(notes, [](const std::string& note) { return note.find('#') != note.npos; });
        return std::ssize(notes) >= dialogs || (leaves && notes.size() > before);
      };
      ASSERT_EQ(learner.Play(100), ScriptedPlayer::End::Paused);
      const RoutineHandle leaving = Execute(match::KavonExitMatch(/*resign=*/false));
      ASSERT_TRUE(RunUntil([&] { return leaving.Ended(); }));
    }
    notes.resize(std::min(std::ssize(notes), std::ptrdiff_t{dialogs}));
    End();
    std::filesystem::remove_all(home.Path());
  }
  EXPECT_THAT(told[true], testing::UnorderedElementsAreArray(told[false]));
}

INSTANTIATE_TEST_SUITE_P(, LessonInPieces, testing::Values("Tutorial01", "MechaTutorial"),
                         [](const auto& each) { return std::string(each.param); });

}  // namespace
}  // namespace client::menus
