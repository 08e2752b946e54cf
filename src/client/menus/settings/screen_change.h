#pragma once

#include "client/core/screen/resolution.h"
#include "client/menus/menus.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "client/ui/prompts/stock_prompts.h"

namespace platform {
class Label;
}

// A screen that shows nothing can't be set right by the person in front of it.

namespace client::menus {

// Changes the screen and asks whether it may stay so; without an answer it is soon as before. What stays is remembered.
// Run it with Execute(), so that it also ends where the settings close meanwhile.
Steps<Wait> ChangeScreen(ScreenSettings wanted);
// The screen as it is, but full or in a window. That has the size of the last one.
ScreenSettings InWindow(bool windowed);
// Whether that question is open.
bool ScreenIsOnTrial();

// Counts the seconds down in the question, and denies it when they are over.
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
