#pragma once

#include <string>

#include "engine/actions/action.h"
#include "foundation/ids/typed_id.h"

// Actions that show the players something besides the game itself.
namespace engine {

// Shows a cut scene. Undoing the action ends the cut scene.
class ShowCutSceneAction : public Action {
 public:
  ShowCutSceneAction(std::string cutSceneKey, Match& match) : Action(match), cutSceneKey(std::move(cutSceneKey)) {}

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> undo(Context) override;

  std::string cutSceneKey;
};

// Shows a popup. `message` and `title` are the keys of its texts. Undoing the action replaces the popup with an empty
// one.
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

// Moves the camera to the position with this name: that of `player`, or everybody's if there is no `player`. For
// exceptions, see CameraTransitionEffect.
ActionPtr TransitionCamera(std::string cameraKey, Match& match, AccountID player = {});
// Gives the camera back to the players, so that they can move it themselves again.
ActionPtr ReleaseCamera(Match& match);

}  // namespace engine
