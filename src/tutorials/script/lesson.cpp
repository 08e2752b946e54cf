/*
 * Turns a written lesson into a single action for a match. GetLessonAction() sets the learner's
 * win condition, then lines up the opening, or the requests still open in a resumed match,
 * followed by a listener for each cue in the lesson's order. If the save data tells which steps
 * the learner has seen, these are first taken out of the cues. AddLesson() registers separate
 * functions for rules and filters, and each writes the lesson anew.
 */
#include "tutorials/script/lesson.h"

#include <algorithm>
#include <cstddef>
#include <stdexcept>

#include "engine/actions/decorators.h"
#include "engine/match/save_data.h"
#include "engine/tutorial/tutorial_script.h"
#include "foundation/attributes/core_attributes.h"
#include "game/entities/kavon_playmat.h"
#include "game/lessons/steps_still_to_show.h"
#include "game/match/kavon_match.h"
#include "game/match/scenario_scripts.h"
#include "game/scenarios/win_condition.h"
#include "tutorials/script/steps.h"

namespace tutorials {
namespace {

// For {502, 503, 504} this gives And(And(502, 503), 504), and for an empty list null.
WinConditionPtr completing(const std::vector<int>& objectives) {
  WinConditionPtr all;
  for (int objective : objectives) {
    const WinConditionPtr one = Make<CompletedObjectiveWinCondition>(objective, /*showScores=*/false);
    all = all ? WinConditionUtils::And(all, one) : one;
  }
  return all;
}

// Returns the steps of earlier cues that were still on the screen when the player left the match: requests, highlights
// and hints.
std::vector<Beat> openRequests(const std::vector<Cue>& cues, const KavonPlaymat& playmat) {
  std::vector<Step> open;
  for (int number : playmat.GetAttributeValue(CoreAttributes::TutorialEventTriggers, {})) {
    const auto cue = std::ranges::find(cues, number, &Cue::number);
    // A stored number that no cue of the lesson has is skipped.
    if (cue == cues.end()) continue;
    for (const Step& step : StepsAmong(cue->beats)) {
      const KavonTutorialAction& record = step.Record();
      const bool asks = record.dialogType == TutorialDialogType::Persistent ||
                        record.kind == TutorialStepKind::VisualHighlight || record.kind == TutorialStepKind::ShowHint;
      if (!asks && record.kind != TutorialStepKind::HideTutorialAction) continue;
      // A hide removes the step with its number, and a repeated request replaces the earlier one.
      // If one cue shows 13 and 14 and the next hides both and asks 100, only 100 is left.
      std::erase_if(open, [&](const Step& earlier) { return earlier.Record().id == record.id; });
      if (asks) open.push_back(step);
    }
  }
  return {open.begin(), open.end()};
}

// Returns `beats` without the steps that the learner has already been through. If a match is resumed from a point
// before these steps, they would otherwise be shown again.
std::vector<Beat> stillToTell(const std::vector<Beat>& beats, const std::vector<std::string>& told) {
  std::vector<Beat> single;
  std::vector<KavonTutorialAction> records;
  for (const Beat& beat : beats) {
    const std::vector<Step> steps = StepsAmong({beat});
    for (const Step& step : steps) records.push_back(step.Record());
    // A beat without steps, such as Offer(), is kept whole, because its effect on the rules is
    // needed even if the texts are not.
    if (steps.empty()) single.push_back(beat);
    single.insert(single.end(), steps.begin(), steps.end());
  }
  const std::vector<bool> isLeft = StepsStillToShow(records, told);
  std::size_t at = 0;
  // `at` advances only for steps, which keeps it in line with `records`. With {Offer, Says, Asks}
  // and isLeft {false, true}, Offer stays without using up an entry, Says goes, and Asks stays.
  std::erase_if(single, [&](const Beat& beat) { return beat.target<Step>() && !isLeft[at++]; });
  return single;
}

// Null means that nothing was recorded, and then the cues stay complete. The result points into
// the save data, so it mustn't be kept longer than that.
const std::vector<std::string>* toldBefore(const Stage& stage) {
  const SaveData* record = stage.match.saveData.get();
  const PlayerSaveData* view = record ? record->playerStates.Find(stage.learner.accountID) : nullptr;
  return view && view->told ? &*view->told : nullptr;
}

ActionPtr listenFor(Cue cue, const Stage& stage) {
  Event event(cue.trigger.event);
  for (const Premise& holds : cue.trigger.premises)
    event.Where([holds, stage](const Context&) { return holds(stage); });
  ActionPtr reaction = Perform(std::move(cue.beats), stage);
  switch (cue.kind) {
    case Cue::Kind::Once:
      return TutorialScript::WhenOnce(cue.number, event, std::move(reaction));
    case Cue::Kind::EveryTime:
      return TutorialScript::When(cue.number, event, std::move(reaction));
    case Cue::Kind::Always:
      break;
  }
  return When(std::move(reaction), event);
}

}  // namespace

Cue Once(int number, Trigger trigger, std::vector<Beat> beats) {
  return {Cue::Kind::Once, number, std::move(trigger), std::move(beats)};
}
Cue EveryTime(int number, Trigger trigger, std::vector<Beat> beats) {
  return {Cue::Kind::EveryTime, number, std::move(trigger), std::move(beats)};
}
Cue Always(Trigger trigger, std::vector<Beat> beats) {
  return {Cue::Kind::Always, 0, std::move(trigger), std::move(beats)};
}

ActionPtr GetLessonAction(Lesson lesson, KavonMatch& match, bool isResume) {
  KavonPlayerEntity* learner = match.GetHumanPlayer();
  if (!learner) throw std::invalid_argument("A lesson needs a person who learns");
  const Stage stage{match, *learner};
  learner->altWinCondition = completing(lesson.wonBy);

  std::vector<ActionPtr> rules;
  // Must come before the loop below, which strips and moves the cues that openRequests() reads.
  rules.push_back(isResume ? When(Perform(openRequests(lesson.cues, *match.playmat), stage), "GameResumed")
                           : Perform(std::move(lesson.opening), stage));
  const std::vector<std::string>* told = toldBefore(stage);
  for (Cue& cue : lesson.cues) {
    if (told) cue.beats = stillToTell(cue.beats, *told);
    rules.push_back(listenFor(std::move(cue), stage));
  }
  return AsAction(std::move(rules), match);
}

void AddLesson(std::string scenarioName, Lesson (*write)()) {
  const auto rules = [write](KavonMatch& match, bool isResume) { return GetLessonAction(write(), match, isResume); };
  const auto filters = [write](KavonMatch& match) { return write().filters(match); };
  AddScenarioScript(std::move(scenarioName), {rules, filters});
}

}  // namespace tutorials
