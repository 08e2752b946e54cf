/*
 * Holds the whole table of lessons to shared rules. Two tests call a lesson's write function and
 * read the cues it returns, without starting a match. The others build presets from scenario names
 * or play a match, and two of them reload it to see what is shown afterwards.
 */
#include "tutorials/lessons/lessons.h"

#include <algorithm>
#include <map>

#include "foundation/localization/localizable_text.h"
#include "tutorials/lesson_test.h"
#include "tutorials/script/steps.h"

// Tests what must be true for every lesson, even for cues that no match may come to.
namespace tutorials {
namespace {

using EveryLesson = LessonTest;

TEST_F(EveryLesson, KeepsTheNumbersThatSavedMatchesHold) {
  using Ranges = std::vector<std::pair<int, int>>;
  // Both ends of a range count, so {1000, 1041} and {1058, 1060} stand for 42 + 3 = 45 numbers. A
  // lesson without an entry makes at() throw, so a new lesson has to be entered here.
  const std::map<std::string, Ranges> numbersOf = {
      {"Tutorial01", {{1000, 1040}}},  {"Tutorial02", {{1000, 1051}}},  {"Tutorial03", {{1000, 1041}, {1058, 1060}}},
      {"Tutorial04", {{1000, 1033}}},  {"Tutorial05", {{1000, 1047}}},  {"MechaTutorial", {{1000, 1008}}},
      {"TutorialR01", {{1000, 1067}}}, {"TutorialR02", {{1000, 1059}}}, {"Practice", {{1000, 1000}}},
  };
  for (const auto& [scenario, write] : Lessons) {
    std::vector<int> expected;
    for (auto [number, last] : numbersOf.at(scenario)) {
      for (; number <= last; ++number) expected.push_back(number);
    }
    std::vector<int> numbers;
    for (const Cue& cue : write().cues) {
      if (cue.kind != Cue::Kind::Always) numbers.push_back(cue.number);
    }
    // Cues are written in the order in which they run, not by number, hence the sort. It keeps
    // duplicates, so a number given to two cues fails the comparison as well.
    std::ranges::sort(numbers);
    EXPECT_EQ(numbers, expected) << scenario;
  }
}

TEST_F(EveryLesson, HasATextForAllThatItSays) {
  int texts = 0;
  for (const auto& [scenario, write] : Lessons) {
    for (const Cue& cue : write().cues) {
      for (const Step& step : StepsAmong(cue.beats)) {
        for (const auto& text : {step.Record().text, step.Record().description}) {
          if (!text) continue;
          ExpectReadable(*text);
          ++texts;
        }
      }
    }
  }
  // Without this, the test would also pass if the loops found no text.
  EXPECT_GT(texts, 0);
}

TEST_F(EveryLesson, HasAPresetWhoseSaveIsFoundAgainAndIsItsOwn) {
  std::set<engine::GameID> ids;
  for (const auto& [scenario, write] : Lessons) {
    const engine::GameID id = Preset(scenario)->gameID;
    // The preset is built anew for the second comparison, so an id made up afresh per call would
    // fail.
    EXPECT_TRUE(id && id == Preset(scenario)->gameID) << scenario;
    EXPECT_TRUE(ids.insert(id).second) << scenario;
  }
}

TEST_F(EveryLesson, ShowsItsSignsAgainForWhoComesBack) {
  for (const auto& [scenario, sign] : {std::pair("Tutorial04", 22), {"TutorialR01", 55}, {"TutorialR02", 160}}) {
    SCOPED_TRACE(scenario);
    StartLesson(scenario);
    FollowUntil([&, sign = sign] { return Standing().contains(sign); });
    shown.clear();
    Reload();
    EXPECT_THAT(Standing(), testing::Contains(sign));
  }
}

TEST_F(EveryLesson, ThePracticeGameOpensWithOneLineOfTheLearnersFaction) {
  for (const bool swapsFactions : {false, true}) {
    const auto preset = Preset("Practice");
    if (swapsFactions) std::swap(preset->kavonPlayers[0]->faction, preset->kavonPlayers[1]->faction);
    StartLesson(preset);
    EXPECT_EQ(shown.at(0).faction, swapsFactions ? Factions::SkerraDynasties : Factions::OstrelBryx);
    EXPECT_FALSE(match->GetHumanPlayer()->altWinCondition);
    Follow();
    Reload();
    Follow();
    // The line was due before the reload, so a second one would mean that the reload had said it
    // again.
    EXPECT_EQ(std::ranges::count(Said(), "practice.openingLine"), 1);
  }
}

}  // namespace
}  // namespace tutorials
