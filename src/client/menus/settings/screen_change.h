#pragma once

#include "client/core/screen/resolution.h"
#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/prompts/stock_prompts.h"

namespace platform {
class Label;
}

// After a wrong change, the screen may show nothing, and the user couldn't correct the settings. So each change is
// undone unless the user confirms it.

namespace client::menus {

// Changes the screen, and asks whether to keep the change. Without an answer, it is undone after some seconds. The
// result is stored. Run this with Execute(), so that it isn't stopped halfway if the settings close.
Steps<Wait> ChangeScreen(ScreenSettings wanted);
// Returns the current settings, but full-screen or in a window. A window gets the size that the last window had.
ScreenSettings InWindow(bool windowed);
// Returns whether a change of the screen has yet to be confirmed.
bool ScreenIsOnTrial();

// The dialog that asks the user whether to keep the new screen settings. It counts down the seconds, and answers no
// when the time is over.
class ConfirmScreenChangeDialogRenderer final : public PromptBehaviour<ConfirmOrDenyPrompt> {
 public:
  float confirmationTime = 10;
  Ref<Label> timeLeftText;

  RECORD(ConfirmScreenChangeDialogRenderer);

 private:
  void initialize() override { Start(countDown()); }
  Steps<Wait> countDown();
};

}  // namespace client::menus
