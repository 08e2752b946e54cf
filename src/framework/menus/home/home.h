#pragma once

#include "client/menus/landing/landing.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"

namespace framework::menus {

// The one screen in which all dialogs of this program stand. A screen of the game takes its place, and going home
// brings it back, at the dialog that was left.
class HomePrompt final : public KavonTopLevelMenuPrompt {
 public:
  std::string SceneName() const override { return "3dMenu_DemoLanding"; }
  Place Location() const override { return Place::Landing; }
  void Dismiss() override;
};

class HomePromptBehaviour final : public PromptBehaviour<HomePrompt> {
 public:
  // For whichever dialog is on top.
  void Event_Back();

  RECORD(HomePromptBehaviour);

 private:
  void initialize() override;
};

// The first dialog: what the program offers. Its buttons open the others by themselves.
class HomeDialog final : public DefaultDialogRenderer {
 public:
  // Asks first.
  void Quit();

  RECORD(HomeDialog);

 private:
  void reactToBackKey() override { Quit(); }

  RoutineHandle asking;
};

// Has everybody who looks for the landing menu end here.
class HomeFlows final : public MenuFlows {
 public:
  // After a match on this device, to where those are chosen, also after a lesson. What it has brought comes first.
  Steps<Wait> RunPostMatchFlow(std::shared_ptr<const GameOptionsData> options) override;
  // To the dialog that has them.
  CommandPtr RunLocalPlayFlow() override;

  RECORD(HomeFlows);

 private:
  std::shared_ptr<KavonTopLevelMenuPrompt> landing() const override { return std::make_shared<HomePrompt>(); }
};

}  // namespace framework::menus
