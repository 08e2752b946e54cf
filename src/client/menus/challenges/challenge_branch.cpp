/*
 * Fills the entries of the challenge list and passes the player's input on to the menu. Show()
 * gives each difficulty button its challenge from the group; the buttons then report to the
 * ChallengesSelectPromptBehaviour above them, which does the choosing and confirming.
 */
#include "client/menus/challenges/challenge_branch.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "client/menus/challenges/challenge_menu.h"
#include "client/menus/local_play/progression.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/selectable.h"

namespace client::menus {
namespace {

// Throws if the entry isn't placed below the menu.
ChallengesSelectPromptBehaviour& menuAbove(const Component& entry) {
  return OrThrow(entry.Object().FindAbove<ChallengesSelectPromptBehaviour>());
}

}  // namespace

void SelectChallengeDifficultyButton::Choose() { menuAbove(*this).Choose(*this); }

// Does nothing while the button is pressed, because the player may be about to drag the list.
void SelectChallengeDifficultyButton::Selected(EventData&) {
  if (Object().Find<Selectable>()->State() != ControlState::Pressed) Choose();
}

// Confirms what the menu has chosen at that moment; the button doesn't pass itself along.
void SelectChallengeDifficultyButton::Submitted(EventData&) { menuAbove(*this).Confirm(); }

void ChallengeBranchRenderer::Show(const ChallengeGroup& group) {
  // The group must not be empty. Its first challenge supplies the name, picture and title for the
  // whole entry.
  const KavonMatchInitData& easiest = *group.begin()->second;
  Object().SetName(easiest.category);
  picture->SetShown(PictureOf(easiest));
  title->SetText(L::LT(easiest.category));

  for (auto* button : Object().FindAllBelow<SelectChallengeDifficultyButton>()) {
    if (const auto found = group.find(button->difficulty); found == group.end()) {
      button->Object().SetActive(false);
    } else {
      button->Challenge = found->second;
      OrThrow(button->Object().Find<ProgressionStatusRenderer>()).Show(*found->second);
    }
  }
}

void ChallengeBranchRenderer::Clicked(PointerData&) {
  const auto buttons = Object().FindAllBelow<SelectChallengeDifficultyButton>();
  // Relies on the buttons being found from easiest to hardest. With the first won and the second
  // not, the second is chosen; with all of them won, the last.
  const auto next = std::ranges::find_if(buttons, [](const auto* each) { return !IsCompleted(*each->Challenge); });
  (next == buttons.end() ? buttons.back() : *next)->Choose();
}

DESCRIBE_RECORD(SelectChallengeDifficultyButton, void, MEMBER(difficulty, "difficulty"), MEMBER(marks, "marks"))
DESCRIBE_RECORD(ChallengeBranchRenderer, void, MEMBER(picture, "picture"), MEMBER(title, "title"))

}  // namespace client::menus
