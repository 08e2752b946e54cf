#pragma once

#include <vector>

#include "client/menus/challenges/challenge_groups.h"
#include "platform/ui/event_handlers.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

// The entries of the challenge menu's list.

namespace client::menus {

// The button for one difficulty of a challenge. Clicking the button or moving the focus to it chooses the difficulty.
// Submitting it, for example with Return, goes on to play the challenge. A locked difficulty can be chosen, too, so
// that the player can read what unlocks it.
class SelectChallengeDifficultyButton final : public Component,
                                              public ClickHandler,
                                              public SelectHandler,
                                              public SubmitHandler {
 public:
  KavonConstants::ChallengeDifficulties difficulty{};
  // Objects that show while this difficulty is chosen.
  std::vector<Ref<SceneObject>> marks;

  // nullptr if the group has no challenge of this difficulty.
  const KavonMatchInitData* Challenge = nullptr;

  void Choose();
  void Clicked(PointerData&) override { Choose(); }
  void Selected(EventData&) override;
  void Submitted(EventData&) override;

  RECORD(SelectChallengeDifficultyButton);
};

// The entry for a group of challenges, with a SelectChallengeDifficultyButton for each difficulty.
class ChallengeBranchRenderer final : public Component, public ClickHandler {
 public:
  Ref<Image> picture;
  Ref<Label> title;

  void Show(const ChallengeGroup& group);
  // A click beside the buttons chooses the easiest difficulty that hasn't been won, or else the hardest.
  void Clicked(PointerData&) override;

  RECORD(ChallengeBranchRenderer);
};

}  // namespace client::menus
