#include "game/lessons/steps_still_to_show.h"

#include <algorithm>
#include <cstddef>
#include <map>
#include <set>

#include "foundation/localization/localizable_text.h"

namespace game {
namespace {

using enum TutorialStepKind;

// Whether it is over as soon as it has been read.
bool passes(const KavonTutorialAction& step) {
  return step.kind == WaitForContinue || step.kind == UpdateDialog ||
         (step.kind == Dialog && step.dialogType == TutorialDialogType::ClickToContinue);
}

}  // namespace

std::string NoteOf(const KavonTutorialAction& step) {
  return step.text ? step.text->id : step.name + "#" + std::to_string(step.id.value_or(0));
}

std::vector<bool> StepsStillToShow(const std::vector<KavonTutorialAction>& steps,
                                   const std::vector<std::string>& notes) {
  const auto isNoted = [&](const KavonTutorialAction& step) { return std::ranges::count(notes, NoteOf(step)) > 0; };
  std::size_t next = steps.size();
  while (next > 0 && !isNoted(steps[next - 1])) --next;
  while (next > 0 && next < steps.size() && steps[next].kind == WaitForContinue) ++next;

  // From the end, so that each step knows whether the player is stopped while it stands: by a dialog, a call to action,
  // or the question after all of them.
  std::vector<bool> isLeft(steps.size());
  std::size_t nextStop = steps.size();
  std::map<int, std::size_t> hidden;
  std::set<int> pointedInto;  // by the steps that are left
  for (std::size_t at = steps.size(); at-- > 0;) {
    const KavonTutorialAction& step = steps[at];
    const int id = step.id.value_or(0);
    if (step.kind == HideTutorialAction) {
      // What was shown before all of these steps may stand again.
      const auto here = steps.begin() + static_cast<std::ptrdiff_t>(at);
      isLeft[at] = at >= next || std::ranges::count(steps.begin(), here, step.id, &KavonTutorialAction::id) == 0;
      hidden[id] = at;
      continue;
    }
    // A call to action that nothing hides has opened nothing, unless what comes later points into it.
    const auto hiding = hidden.find(id);
    const bool stands =
        hiding == hidden.end() ? step.kind != CallToAction || pointedInto.contains(id) : nextStop < hiding->second;
    isLeft[at] = at >= next || (stands && !passes(step));
    if (isLeft[at]) {
      if (step.index) pointedInto.insert(*step.index);
      if (hiding != hidden.end()) isLeft[hiding->second] = true;
      if (step.kind == CallToAction || passes(step)) nextStop = at;
    }
  }
  return isLeft;
}

}  // namespace game
