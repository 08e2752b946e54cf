#pragma once

#include "foundation/util/ordered_map.h"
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
  // Stands in their place once all are done.
  Ref<SceneObject> congratulations;

  // In front of the home screen after a match, if that has brought anything. Answers whether it has.
  static bool ShowAfterMatch();

  RECORD(ChallengesDialog);

 private:
  Steps<Wait> show() override;
  void addDataToModel(DataComposition& data) override { data.Add(endOfGame); }
  void fill();

  const std::shared_ptr<EndOfGameViewModel> endOfGame = std::make_shared<EndOfGameViewModel>();
  bool isAfterMatch = false;
};

// Puts the dialog on its object, as it is made for the kind of screen that the program is laid out for.
class PlatformChallengeRenderer final : public Component {
 public:
  // By their names; the tablet's stands for those that have none.
  OrderedMap<std::string, TemplatePtr> platforms;

  RECORD(PlatformChallengeRenderer);

 private:
  void onAwake() override;
};

}  // namespace framework::menus
