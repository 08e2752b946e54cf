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
  // On the popup's top. A trigger of the title's name, if it has one, chooses its picture.
  Ref<Animator> wideanimator;
  Ref<Label> widePromptText, titleText;
  // Takes the input that is meant for what lies behind.
  Ref<CanvasGroup> canvasGroup;
  // So long it ignores all presses.
  float blockForSeconds = 0;

  // A blocking popup lets its steps end at once, but stays until Close().
  Steps<Wait> Show(std::string prompt, std::string title, std::string titleKey, bool blocking);
  void Close();
  // For its button.
  void TutorialPromptComplete() { tutorialPromptComplete = true; }

  RECORD(TutorialRenderer);

 private:
  Steps<Wait> disableOnceClosed();

  bool tutorialPromptComplete = false;
};

// The service by which the rules reach the scene's own camera and popup.
class StageDirector final : public Component, public IStageDirector {
 public:
  // To a place of the EnvironmentCameraManager. With a player, "{0}" in its name stands for that one's seat.
  CommandPtr MoveCamera(const CameraTransitionEffect& effect) override;
  // One without text and title closes the popup.
  CommandPtr Popup(const ShowPopup& popup) override;

  RECORD(StageDirector);
};

}  // namespace framework::match
