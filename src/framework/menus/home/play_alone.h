#pragma once

#include "client/menus/local_play/local_play.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/ui/button.h"

namespace framework::menus {

// Offers what can be played on this device, and highlights the next step in learning the game.
class SoloGameTypeSelectMenu final : public DialogRenderer {
 public:
  // The name of the dialog's object.
  static constexpr char Dialog[] = "Alone";

  Ref<Button> guide, computer, lessons;
  // The mark on the lessons' button that names the next lesson.
  Ref<SceneObject> nextLessonMark;
  // Shown while a challenge is saved.
  Ref<SceneObject> savedChallenge;

  void PlayComputer();
  void OpenLessons();
  // Opens the list of the game's own challenges, each of which is a match.
  void OpenChallenges();

  Steps<Wait> Show() override;

  RECORD(SoloGameTypeSelectMenu);

 private:
  RoutineHandle playing;
};

// Sets up a match against computers with a single question: how many opponents there are.
class QuickMatchFlow final : public RunConfigureOfflineMatchFlow {
 public:
  using RunConfigureOfflineMatchFlow::RunConfigureOfflineMatchFlow;

 private:
  Steps<Wait> ask(std::shared_ptr<ContinueOfflineGamePrompt> question) override;
  Steps<Wait> setUpNewGame() override;
};

}  // namespace framework::menus
