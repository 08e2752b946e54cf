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

  // Goes there. Answers whether it still can.
  bool RestoreState() const;
};

// The service that knows the way back to the home screen's dialog that was left for a screen of the game, and from the
// home screen to the match that was played last, for as long as that is saved.
class WayBack final : public Component {
 public:
  // In the place of another dialog. Does nothing where the scenes have no such service.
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

// Beside a button of the home screen, which is there only while a match waits.
class WayBackButton final : public Component {
 public:
  void RestorePreviousState();

  RECORD(WayBackButton);

 private:
  void onStart() override;
};

}  // namespace framework::menus
