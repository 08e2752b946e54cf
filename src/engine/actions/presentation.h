#pragma once

#include <string>

#include "engine/actions/action.h"
#include "foundation/ids/typed_id.h"

// What the rules show the players besides the game itself.
namespace engine {

// Shows a cut scene. Undone, the cut scene goes away.
class ShowCutSceneAction : public Action {
 public:
  ShowCutSceneAction(std::string cutSceneKey, Match& match) : Action(match), cutSceneKey(std::move(cutSceneKey)) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> undo(Context) override;

  std::string cutSceneKey;
};

// Shows a popup with texts of these keys. Undone, it is replaced by an empty one.
class ShowTutorialPopup : public Action {
 public:
  ShowTutorialPopup(std::string message, std::string title, bool blocking, Match& match)
      : Action(match), message(std::move(message)), title(std::move(title)), blocking(blocking) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> undo(Context) override;

  std::string message;
  std::string title;
  bool blocking;
  PopupID handle = PopupID::New();
};

// Moves the camera of a player, or of everybody, to a place of that name.
ActionPtr TransitionCamera(std::string cameraKey, Match& match, AccountID player = {});
// Leaves the camera to the players again.
ActionPtr ReleaseCamera(Match& match);

}  // namespace engine
