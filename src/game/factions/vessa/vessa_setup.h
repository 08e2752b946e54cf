#pragma once

#include <vector>

#include "game/entities/player_setup_action.h"

namespace game {

class KavonBoardNode;
class VessaCultPlayer;

// Places a garden and warriors in a corner, and a warrior in each clearing next to it. Then the player chooses the
// first outcast. Until the player confirms, each choice can be undone.
class VessaCultSetup : public PlayerSetupAction {
 public:
  explicit VessaCultSetup(VessaCultPlayer& player);

  bool RequiresPlayerInput() const override { return true; }

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> chooseCorner();
  std::vector<int> cornersOppositeOthers() const;
  Steps<ActionPtr> settleIn(KavonBoardNode* corner, UndoNode* undo);
  Steps<ActionPtr> chooseOutcast();
  Steps<ActionPtr> confirm();
  Steps<ActionPtr> goOnTo(int next);
  int step() const;

  VessaCultPlayer& player;
};

Steps<ActionPtr> UndoSetStartingLocationForCult(UndoNode* node);

}  // namespace game
