#pragma once

#include "client/menus/local_play/local_play.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"

namespace framework::menus {

// What there is for one person.
class SoloGameTypeSelectMenu final : public DialogRenderer {
 public:
  void PlayComputer();
  void OpenLessons();

  RECORD(SoloGameTypeSelectMenu);

 private:
  RoutineHandle playing;
};

// A match against computers that is set up by one answer: how many they are.
class QuickMatchFlow final : public RunConfigureOfflineMatchFlow {
 public:
  using RunConfigureOfflineMatchFlow::RunConfigureOfflineMatchFlow;

 private:
  Steps<Wait> ask(std::shared_ptr<ContinueOfflineGamePrompt> question) override;
  Steps<Wait> setUpNewGame() override;
};

}  // namespace framework::menus
