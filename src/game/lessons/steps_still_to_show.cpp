#include "game/lessons/steps_still_to_show.h"

#include <algorithm>
#include <cstddef>
#include <map>
#include <set>

#include "foundation/localization/localizable_text.h"

namespace game {
namespace {

using enum TutorialStepKind;

// Returns whether the step is over as soon as the player has read it.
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

  // Goes through the steps from the last to the first. The player has already seen the steps before `next`, but may
  // need some of them again.
  //
  // A step that a later step hides is only shown again if the player has to stop between the two. Without a stop, it
  // would vanish at once. The player stops at a dialog that has to be confirmed, at a call to action, and at the
  // question after all steps. `nextStop` is the index of the next stop.
  std::vector<bool> isLeft(steps.size());
  std::size_t nextStop = steps.size();
  std::map<int, std::size_t> hidden;
  std::set<int> pointedInto;  // ids of steps that opened a panel into which a later step is going to point
  for (std::size_t at = steps.size(); at-- > 0;) {
    const KavonTutorialAction& step = steps[at];
    const int id = step.id.value_or(0);
    if (step.kind == HideTutorialAction) {
      // This step may hide something that no earlier step has shown, because it was on the screen before the first
      // step. After the match has been resumed, it may be on the screen again. So it must be hidden again.
      const auto here = steps.begin() + static_cast<std::ptrdiff_t>(at);
      isLeft[at] = at >= next || std::ranges::count(steps.begin(), here, step.id, &KavonTutorialAction::id) == 0;
      hidden[id] = at;
      continue;
    }
    // If no later step hides this one, it may still have to be on the screen. But a call to action ended when the
    // player did what it asked for, such as opening a panel. It is only shown again if a later step that must be shown
    // points into this panel.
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
