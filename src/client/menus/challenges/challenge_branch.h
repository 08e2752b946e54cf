#pragma once

#include <vector>

#include "client/menus/challenges/challenge_groups.h"
#include "platform/ui/event_handlers.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

// The entries of the challenge menu's list.

namespace client::menus {

// Beside a button: one difficulty of a group. A click or the focus chooses it, and Submit goes on to play it. A locked
// one can be chosen, too, to read what unlocks it.
class SelectChallengeDifficultyButton final : public Component,
                                              public ClickHandler,
                                              public SelectHandler,
                                              public SubmitHandler {
 public:
  KavonConstants::ChallengeDifficulties difficulty{};
  // They show while it is the chosen one.
  std::vector<Ref<SceneObject>> marks;

  // None where the group lacks this difficulty.
  const KavonMatchInitData* Challenge = nullptr;

  void Choose();
  void Clicked(PointerData&) override { Choose(); }
  void Selected(EventData&) override;
  void Submitted(EventData&) override;

  RECORD(SelectChallengeDifficultyButton);
};

// A group, with such a button for each difficulty below it.
class ChallengeBranchRenderer final : public Component, public ClickHandler {
 public:
  Ref<Image> picture;
  Ref<Label> title;

  void Show(const ChallengeGroup& group);
  // Beside the buttons: chooses the easiest that hasn't been won, or else the hardest.
  void Clicked(PointerData&) override;

  RECORD(ChallengeBranchRenderer);
};

}  // namespace client::menus
