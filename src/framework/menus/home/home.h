#pragma once

#include "client/menus/landing/landing.h"
#include "client/shell/dialogs/dialog_renderer.h"
#include "framework/menus/menus.h"

namespace framework::menus {

// The one screen in which all dialogs of this program stand. A screen of the game takes its place, and going home
// brings it back.
class HomePrompt final : public KavonTopLevelMenuPrompt {
 public:
  std::string SceneName() const override { return "3dMenu_DemoLanding"; }
  Place Location() const override { return Place::Landing; }
};

class HomePromptBehaviour final : public PromptBehaviour<HomePrompt> {
 public:
  RECORD(HomePromptBehaviour);

 private:
  void initialize() override;
};

// The first dialog: what the program offers.
class HomeDialog final : public DefaultDialogRenderer {
 public:
  void PlayAlone();
  void PlayOnline();
  void OpenOptions();
  void Quit();

  RECORD(HomeDialog);

 private:
  // Unless another one runs.
  void open(Steps<Wait> flow);

  RoutineHandle opened;
};

// Has everybody who looks for the landing menu end here.
class HomeFlows final : public MenuFlows {
 public:
  // Also after a lesson.
  Steps<Wait> RunPostMatchFlow(std::shared_ptr<const GameOptionsData>) override { return RunLandingFlow(); }

  RECORD(HomeFlows);

 private:
  std::shared_ptr<KavonTopLevelMenuPrompt> landing() const override { return std::make_shared<HomePrompt>(); }
};

}  // namespace framework::menus
