#pragma once

#include "client/menus/landing/landing.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"

namespace framework::menus {

// The screen that has all dialogs of this program. It closes when a screen of the game opens. Going home opens it
// again, at the dialog that the user had left.
class HomePrompt final : public KavonTopLevelMenuPrompt {
 public:
  std::string SceneName() const override { return "3dMenu_DemoLanding"; }
  Place Location() const override { return Place::Landing; }
  void Dismiss() override;
};

class HomePromptBehaviour final : public PromptBehaviour<HomePrompt> {
 public:
  // Passes the back key on to the front-most dialog.
  void Event_Back();

  RECORD(HomePromptBehaviour);

 private:
  void initialize() override;
  // Only the first dialog counts as the landing menu, over which the news and other offers open by themselves.
  void onUpdate() override;
};

// The first dialog. Its buttons lead to the others by means of DialogButton.
class HomeDialog final : public DefaultDialogRenderer {
 public:
  // Quits the program if the user confirms it.
  void Quit();

  RECORD(HomeDialog);

 private:
  void reactToBackKey() override { Quit(); }

  RoutineHandle asking;
};

// Replaces the game's landing menu with the home screen.
class HomeFlows final : public MenuFlows {
 public:
  // After a match on this device, even a lesson, shows the dialog in which such matches are chosen. Then, if there is
  // new progress in challenges, shows the progress. If there is none, and the match was a challenge, opens the list of
  // challenges.
  Steps<Wait> RunPostMatchFlow(std::shared_ptr<const GameOptionsData> options) override;
  // Leads to the dialog in which matches on this device are chosen.
  CommandPtr RunLocalPlayFlow() override;

  RECORD(HomeFlows);

 private:
  std::shared_ptr<KavonTopLevelMenuPrompt> landing() const override { return std::make_shared<HomePrompt>(); }
};

}  // namespace framework::menus
