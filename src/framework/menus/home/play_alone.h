#pragma once

#include "client/menus/local_play/local_play.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/ui/button.h"

namespace framework::menus {

// What there is to play on this device. What teaches the game next stands out.
class SoloGameTypeSelectMenu final : public DialogRenderer {
 public:
  // The name of its object.
  static constexpr char Dialog[] = "Alone";

  Ref<Button> guide, computer, lessons;
  // On the lessons' button.
  Ref<SceneObject> nextLessonMark;

  void PlayComputer();
  void OpenLessons();
  // The game's, each a match.
  void OpenChallenges();

  RECORD(SoloGameTypeSelectMenu);

 private:
  void onStart() override;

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
