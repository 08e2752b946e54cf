#pragma once

#include "game/match/kavon_action.h"

namespace game {

class FenlowAlliancePlayer;

// What the insurgents lose with a base, while it still stands: the supporters of its suit and the birds, and half of
// the officers, rounded up. With the last base they also lose the supporters that there is no more room for.
//
// Where the removal has an undo node, this hangs one of its own beneath it.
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
