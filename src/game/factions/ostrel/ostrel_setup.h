#pragma once

#include "game/entities/player_setup_action.h"

namespace game {

class IOstrelPlayerProperties;
class OstrelBryxPlayer;

// The set-up of the industrial faction. The player places the keep in a corner, gets a warrior in nearly every
// clearing, and places three buildings at or next to the keep. Each step can be undone until the player confirms. The
// set-up resumes at the step that is stored as the playmat's turn location.
class OstrelBryxSetup : public PlayerSetupAction {
 public:
  explicit OstrelBryxSetup(OstrelBryxPlayer& player);

  bool RequiresPlayerInput() const override { return true; }

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> placeKeep();
  Steps<ActionPtr> placeBuilding(int checkpoint);
  Steps<ActionPtr> guardSawmills(UndoNode* undoNode);
  Steps<ActionPtr> confirm();
  int checkpoint() const;

  OstrelBryxPlayer& player;
};

// Places the keep in the clearing, and a warrior in every clearing except the opposite corner.
ActionPtr SetStartingLocationForOstrel(IOstrelPlayerProperties& player, KavonBoardNode& clearing);

// Undo the placement of the keep and the warriors, or of a building, and return to that step of the set-up.
Steps<ActionPtr> OstrelUndoKeepAction(UndoNode* node);
Steps<ActionPtr> OstrelSetupBuildingUndo(UndoNode* node);

}  // namespace game
