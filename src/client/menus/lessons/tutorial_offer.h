#pragma once

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/util/enum_names.h"

namespace client::menus {

// Who has played a match is no newcomer.
void RememberPlaying();

// After the start: offers a newcomer who rests on the landing menu the lesson that they have begun, or the first one.
Steps<Wait> GameInitTutorialPrompt();
// After a lesson that a newcomer has given up: offers the first one again, if that isn't finished.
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
