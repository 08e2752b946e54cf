/*
 * Checks which steps of a tutorial lesson are still due for someone who has read part of it
 * before. The helper functions build short lessons, and a table pairs each with the notes of what
 * was read and the indexes of the steps that must remain. StepsStillToShow answers with a flag for
 * each step, and the test turns the flags into indexes, so that a mismatch prints as a short list.
 * The numbers beside the steps are these indexes: a step inserted into a lesson shifts the
 * expected lists.
 */
#include "game/lessons/steps_still_to_show.h"

#include <gmock/gmock.h>

#include "foundation/localization/localizable_text.h"

namespace game {
namespace {

using enum TutorialStepKind;
using testing::ElementsAreArray;

// Carries no id, so no later step of these lessons can hide this text or change it.
KavonTutorialAction says(const char* text) { return {.text = Make<LocalizableText>(text)}; }
KavonTutorialAction asks(int id, const char* text) {
  return {.id = id, .text = Make<LocalizableText>(text), .dialogType = TutorialDialogType::Persistent};
}
KavonTutorialAction explains(int id, const char* text) {
  return {.id = id, .text = Make<LocalizableText>(text), .dialogType = TutorialDialogType::Continuable};
}
KavonTutorialAction step(TutorialStepKind kind, int id, const char* name = "") {
  return {.kind = kind, .id = id, .name = name};
}

// A lesson that opens a page, speaks about it, and closes it.
const std::vector<KavonTutorialAction> tour = {
    says("hello"),    // 0
    asks(1, "open"),  // 1
    step(CallToAction, 2, "Open"),
    step(HideTutorialAction, 1),
    step(TutorialFocus, 3),  // 4
    says("left"),
    step(HideTutorialAction, 3),
    says("right"),  // 7
    step(CallToAction, 4, "Close"),
    step(HideTutorialAction, 2),
    asks(5, "now play"),  // 10
};

// A dialog whose text changes while it stands.
const std::vector<KavonTutorialAction> pages = {
    explains(1, "one"),  // 0
    step(WaitForContinue, 1),
    step(VisualHighlight, 2, "Thing"),  // 2
    {.kind = UpdateDialog, .id = 1, .text = Make<LocalizableText>("two")},
    step(WaitForContinue, 1),  // 4
    step(HideTutorialAction, 2),
    step(HideTutorialAction, 1),  // 6
};

// A lesson that leaves a page open, and points into it.
const std::vector<KavonTutorialAction> pointing = {
    says("hello"),                  // 0
    step(CallToAction, 1, "Open"),  // 1
    {.kind = VisualHighlight, .id = 2, .name = "Thing", .index = 1},
};

// A lesson that begins by closing what an earlier cue has opened.
const std::vector<KavonTutorialAction> sequel = {step(HideTutorialAction, 1), says("well done"), asks(2, "go on")};

TEST(StepsStillToShow, IsWhatComesAfterTheLastNoteAndWhatThatStandsOn) {
  const struct {
    const char* when;
    const std::vector<KavonTutorialAction>& steps;
    // A dialog is noted by its text, a call to action by its name and id: step(CallToAction, 2,
    // "Open") leaves "Open#2".
    std::vector<std::string> notes;
    // In ascending order, as the loop below collects them. Once "left" at 5 was read, 1 to 3
    // return because they open the page that the rest stands on, while 4 and 5 stay away.
    std::vector<int> left;
  } cases[] = {
      {"nothing was read", tour, {}, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}},
      {"the first dialog was read", tour, {"hello"}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}},
      {"the page has to be opened again", tour, {"hello", "Open#2"}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}},
      {"and its first half was read", tour, {"hello", "Open#2", "left"}, {1, 2, 3, 6, 7, 8, 9, 10}},
      {"the page was closed", tour, {"hello", "Open#2", "left", "right", "Close#4"}, {9, 10}},
      {"a text that another lesson says", tour, {"farewell"}, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}},
      {"the first page was read", pages, {"one"}, {0, 2, 3, 4, 5, 6}},
      {"all was read", pages, {"one", "two"}, {5, 6}},
      {"what is pointed into has to be opened again", pointing, {"hello", "Open#1"}, {1, 2}},
      {"what came before may stand again", sequel, {"well done"}, {0, 2}},
  };
  for (const auto& [when, steps, notes, left] : cases) {
    std::vector<int> found;
    const std::vector<bool> isLeft = StepsStillToShow(steps, notes);
    for (int at = 0; at < std::ssize(steps); ++at)
      if (isLeft[at]) found.push_back(at);
    // The order counts here too, and the name of the case tells which row failed.
    EXPECT_THAT(found, ElementsAreArray(left)) << when;
  }
}

}  // namespace
}  // namespace game
