#pragma once

#include "game/match/kavon_action.h"

namespace game {

class FenlowAlliancePlayer;

// Makes the insurgents pay for the loss of a base. They lose all supporters that match its suit, including birds, and
// half of the officers, rounded up. If it is their last base, they also lose the supporters that there is no more room
// for.
//
// This must run while the base is still on the board. If `parentUndoNode` isn't null, the losses are recorded on a new
// child of that node.
class FenlowBaseDestroyed : public KavonAction {
 public:
  FenlowBaseDestroyed(FenlowAlliancePlayer& player, Entity& base, UndoNode* parentUndoNode);

 private:
  Steps<ActionPtr> execute() override;
  ActionPtr showLoss(std::string fxName, int lost) const;

  FenlowAlliancePlayer& player;
  Entity& base;
  UndoNode* parentUndoNode;
};
Steps<ActionPtr> UndoFenlowBaseDestroyed(UndoNode* node);

}  // namespace game
