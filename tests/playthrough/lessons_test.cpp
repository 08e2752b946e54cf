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
  // The second run leaves and continues after each so many questions.
  int sitting = 5;
  int seed = 1;
};

const PlayedLesson playedLessons[] = {
    {.scenario = "Tutorial01", .lastWords = "tutorial1.destroyroost"},
    {.scenario = "Tutorial02", .lastWords = "tutorial2.playerturn3.sendoff", .sitting = 11},
    {.scenario = "Tutorial03", .lastWords = "tutorial3.turnfour.goal.1", .sitting = 11},
    {.scenario = "MechaTutorial", .lastWords = "Tickwell.tutorial.ending", .sitting = 11},
};

class LessonPlaythrough : public PlaythroughTest, public testing::WithParamInterface<PlayedLesson> {
 protected:
  void playToTheEnd(int sitting) {
    const PlayedLesson& lesson = GetParam();
    ScriptedPlayer player(lesson.seed);
    player.adviser = [this] { LetTheComputerAnswer(); };
    const Plan plan{.preset = menus::LessonPreset(lesson.scenario), .seed = lesson.seed, .sitting = sitting};
    EXPECT_EQ(Play(plan, player), ScriptedPlayer::End::MatchOver);
    EXPECT_THAT(player.DialogsRead(), testing::Contains(testing::StrCaseEq(lesson.lastWords)));
  }
};

TEST_P(LessonPlaythrough, InOneSitting) { playToTheEnd(Plan().questions); }

TEST_P(LessonPlaythrough, WithBreaks) { playToTheEnd(GetParam().sitting); }

INSTANTIATE_TEST_SUITE_P(, LessonPlaythrough, testing::ValuesIn(playedLessons),
                         [](const auto& each) { return each.param.scenario; });

}  // namespace
}  // namespace client::match
