#pragma once

#include "framework/match/model/end_of_game.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/scene/template.h"

namespace framework::menus {

// The open challenges. It counts up what has been gained since they were shown last, and then shows what comes next.
class ChallengesDialog final : public DialogRenderer {
 public:
  // A ChallengeRenderer.
  TemplatePtr rowTemplate;
  Ref<SceneObject> rows;

  // In front of the home screen after a match, if that has brought anything.
  static void ShowAfterMatch();

  RECORD(ChallengesDialog);

 private:
  Steps<Wait> show() override;
  void addDataToModel(DataComposition& data) override { data.Add(endOfGame); }
  void fill();

  const std::shared_ptr<EndOfGameViewModel> endOfGame = std::make_shared<EndOfGameViewModel>();
  bool isAfterMatch = false;
};

}  // namespace framework::menus
