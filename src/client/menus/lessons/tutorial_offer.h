#pragma once

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/util/enum_names.h"

namespace client::menus {

// Records that the player has begun a match, and is no newcomer any more.
void RememberPlaying();

// Called after the start. If a newcomer stays on the landing menu, this offers them the lesson that they have begun, or
// else the first one.
Steps<Wait> GameInitTutorialPrompt();
// Like GameInitTutorialPrompt(), but called in the menu of lessons, after the player has given up a lesson.
Steps<Wait> ExitTutorialPrompt();

VORN_ENUM(TutorialOfferAnswer, NotRightNow, Yes, Never);

class TutorialOfferPrompt final : public ResolvablePrompt<TutorialOfferAnswer> {
 public:
  void Dismiss() override { Resolve(TutorialOfferAnswer::NotRightNow); }
};

class PromptForTutorialMenu final : public ResolvablePromptBehaviour<TutorialOfferAnswer> {
 public:
  void Yes() { Event_Resolve(TutorialOfferAnswer::Yes); }
  void Never() { Event_Resolve(TutorialOfferAnswer::Never); }

  RECORD(PromptForTutorialMenu);
};

}  // namespace client::menus
