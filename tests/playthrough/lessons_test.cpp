#include <gmock/gmock.h>

#include <string>

#include "support/menus/lesson_preset.h"
#include "support/player/playthrough_test.h"

namespace client::match {
namespace {

struct PlayedLesson {
  std::string scenario;
  // The key of the last dialog that every learner gets.
  std::string lastWords;
  // The second run leaves and continues four times, after each so many questions.
  int sitting = 5;
  // One with which the computer, which makes the free choices, soon reaches the goal.
  int seed = 1;
};

const PlayedLesson playedLessons[] = {
    {.scenario = "Tutorial01", .lastWords = "tutorial1.destroyroost", .seed = 2},
    {.scenario = "Tutorial02", .lastWords = "tutorial2.playerturn3.sendoff", .sitting = 11},
    {.scenario = "Tutorial03", .lastWords = "tutorial3.turnfour.goal.1", .sitting = 11},
    {.scenario = "Tutorial04", .lastWords = "tutorial4.organize.training.supply", .sitting = 7},
    {.scenario = "Tutorial05", .lastWords = "tutorial5.goaltocomplete", .sitting = 9},
    {.scenario = "MechaTutorial", .lastWords = "Tickwell.tutorial.ending", .sitting = 11},
    {.scenario = "TutorialR01", .lastWords = "vct.t4.off.rails"},
    {.scenario = "TutorialR02", .lastWords = "ebt.off.rails"},
};

class LessonPlaythrough : public PlaythroughTest, public testing::WithParamInterface<PlayedLesson> {
 protected:
  void playToTheEnd(int breaks) {
    const PlayedLesson& lesson = GetParam();
    ScriptedPlayer player(lesson.seed);
    player.adviser = [this] { LetTheComputerAnswer(); };
    const Plan plan{.preset = menus::LessonPreset(lesson.scenario),
                    .seed = lesson.seed,
                    .sitting = lesson.sitting,
                    .breaks = breaks};
    EXPECT_EQ(Play(plan, player), ScriptedPlayer::End::MatchOver);
    EXPECT_THAT(player.DialogsRead(), testing::Contains(testing::StrCaseEq(lesson.lastWords)));
  }
};

TEST_P(LessonPlaythrough, InOneSitting) { playToTheEnd(0); }

TEST_P(LessonPlaythrough, WithBreaks) { playToTheEnd(4); }

INSTANTIATE_TEST_SUITE_P(, LessonPlaythrough, testing::ValuesIn(playedLessons),
                         [](const auto& each) { return each.param.scenario; });

}  // namespace
}  // namespace client::match
