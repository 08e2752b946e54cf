#pragma once

#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/util/enum_names.h"

namespace client::menus {

// After the start: offers the first lesson to somebody who has rested on the landing menu for a moment, unless they
// have finished it or don't want to be asked again.
Steps<Wait> GameInitTutorialPrompt();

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
