#pragma once

#include <vector>

#include "game/match/kavon_action.h"

namespace game {

// Removes one piece from the board, with everything that follows by the rules: points for the player who removes it,
// reactions of the owner, hostility of a wanderer. The owner decides where the piece goes.
//
// Rules usually call KavonPlayerEntity::RemoveThesePieces() to remove pieces of one owner. It calls RemovePieces(),
// which runs this action for each piece and logs the points. Then it handles what follows from losing several pieces at
// once.
class RemovePiece : public KavonAction {
 public:
  // With `combatRemove`, the removal is part of a battle. With `makeHostile`, a wanderer who removes a warrior makes an
  // enemy of its faction. The points and reactions are recorded on `parentUndoNode`, if it is given.
  RemovePiece(Entity& piece, KavonPlayerEntity& source, bool combatRemove, bool makeHostile, UndoNode* parentUndoNode)
      : KavonAction(source.match),
        piece(piece),
        source(source),
        combatRemove(combatRemove),
        makeHostile(makeHostile),
        parentUndoNode(parentUndoNode) {}

 private:
  Steps<ActionPtr> execute() override;
  int pointsFor(BuildingTypes building) const;
  Steps<ActionPtr> takePoint(KavonPlayerEntity* victim);

  Entity& piece;
  KavonPlayerEntity& source;
  bool combatRemove;
  bool makeHostile;
  UndoNode* parentUndoNode;
};

// Removes the pieces one by one. Then one log entry says what they have scored together, if anything.
Steps<ActionPtr> RemovePieces(std::vector<Entity*> pieces, KavonPlayerEntity* source, bool combatRemove,
                              bool makeHostile, UndoNode* parentUndoNode);

}  // namespace game
