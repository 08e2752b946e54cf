#pragma once

#include <string>
#include <vector>

#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// Somewhere that the user has left: a dialog of the home screen, or a saved match.
struct PreviousSceneState {
  std::string dialog;
  GameID match;

  // Opens this dialog or match again. Returns false if that is no longer possible.
  bool RestoreState() const;
};

// The service that remembers where the user was. From a screen of the game, it leads back to the dialog of the home
// screen that the user had left. From the home screen, it leads to the match that was played last, if this match is
// still saved.
class WayBack final : public Component {
 public:
  // Records a place to go back to. If the last recorded place is a dialog, the new place replaces it. Does nothing if
  // the scenes have no WayBack.
  static void AddPreviousSceneState(PreviousSceneState state);

  bool LeadsToDialog() const { return !previousStates.empty() && !previousStates.back().dialog.empty(); }
  bool LeadsToMatch() const { return !previousStates.empty() && previousStates.back().match; }
  bool RestorePreviousState();

  RECORD(WayBack);

 private:
  void onAwake() override;

  std::vector<PreviousSceneState> previousStates;
  Subscription loads;
};

// Belongs on a button of the home screen, and hides it if there is no match to go back to.
class WayBackButton final : public Component {
 public:
  void RestorePreviousState();

  RECORD(WayBackButton);

 private:
  void onStart() override;
};

}  // namespace framework::menus
