#pragma once

#include <string>

#include "client/match/effects/stage_directions.h"
#include "framework/match/match.h"

namespace platform {
class Animator;
class CanvasGroup;
class Label;
}  // namespace platform

namespace framework::match {

// The service that shows the wide popup of a lesson, until the player presses anywhere.
class TutorialRenderer final : public Component {
 public:
  // The animator on the popup's top object. It can show another picture for each title: if it has a trigger with the
  // same name as the title's localization key, this trigger is set when the popup appears.
  Ref<Animator> wideanimator;
  Ref<Label> widePromptText, titleText;
  // Catches input, so that it doesn't reach what lies behind the popup.
  Ref<CanvasGroup> canvasGroup;
  // How many seconds a new popup ignores all presses.
  float blockForSeconds = 0;

  // Shows the popup, and waits until the player has closed it. If `blocking` is set, the player can't close the popup:
  // it stays until Close() is called, and Show() doesn't wait for that.
  Steps<Wait> Show(std::string prompt, std::string title, std::string titleKey, bool blocking);
  void Close();
  // Called by the popup's button, so that Show() ends.
  void TutorialPromptComplete() { tutorialPromptComplete = true; }

  RECORD(TutorialRenderer);

 private:
  Steps<Wait> disableOnceClosed();

  bool tutorialPromptComplete = false;
};

// The service through which the rules use the EnvironmentCameraManager and the TutorialRenderer.
class StageDirector final : public Component, public IStageDirector {
 public:
  // Moves the camera to a place of the EnvironmentCameraManager. "{0}" in the place's name stands for the seat number
  // of the effect's player, if it has one.
  CommandPtr MoveCamera(const CameraTransitionEffect& effect) override;
  // Shows the popup, or closes it if `popup` has neither text nor title.
  CommandPtr Popup(const ShowPopup& popup) override;

  RECORD(StageDirector);
};

}  // namespace framework::match
