#pragma once

#include "game/entities/player_setup_action.h"

namespace game {

class IOstrelPlayerProperties;
class OstrelBryxPlayer;

// The set-up of the industrial faction: the keep in a corner, a warrior nearly everywhere, and three buildings around
// the keep. It goes on at the playmat's turn location, and each step can be taken back until the player confirms.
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

// Places the keep there, and a warrior in every clearing but the opposite corner.
ActionPtr SetStartingLocationForOstrel(IOstrelPlayerProperties& player, KavonBoardNode& clearing);

// These take back the keep with its warriors, and a building, and return to that step of the set-up.
Steps<ActionPtr> OstrelUndoKeepAction(UndoNode* node);
Steps<ActionPtr> OstrelSetupBuildingUndo(UndoNode* node);

}  // namespace game
