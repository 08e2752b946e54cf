#pragma once

#include "foundation/util/ordered_map.h"
#include "framework/match/model/end_of_game.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/scene/template.h"

namespace framework::menus {

// Shows the open challenges. First it counts up the progress since the last time, then it replaces completed
// challenges.
class ChallengesDialog final : public DialogRenderer {
 public:
  // The template of a row, which has a ChallengeRenderer.
  TemplatePtr rowTemplate;
  Ref<SceneObject> rows;
  // Shown instead of the rows once all challenges are completed.
  Ref<SceneObject> congratulations;

  // Opens the dialog after a match if there is progress that the player hasn't seen yet. Returns whether there is.
  static bool ShowAfterMatch();

  RECORD(ChallengesDialog);

 private:
  Steps<Wait> show() override;
  void addDataToModel(DataComposition& data) override { data.Add(endOfGame); }
  void fill();

  const std::shared_ptr<EndOfGameViewModel> endOfGame = std::make_shared<EndOfGameViewModel>();
  bool isAfterMatch = false;
};

// Creates the challenges dialog in the version for the current layout, such as phone or tablet.
class PlatformChallengeRenderer final : public Component {
 public:
  // The template of the dialog for each layout, such as "Phone" or "Tablet". A layout without a template uses the one
  // for "Tablet".
  OrderedMap<std::string, TemplatePtr> platforms;

  RECORD(PlatformChallengeRenderer);

 private:
  void onAwake() override;
};

}  // namespace framework::menus
