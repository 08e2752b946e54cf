#pragma once

#include <vector>

#include "game/match/kavon_action.h"

namespace game {

// Removes one piece from the board, with all that the rules have follow from it: points for the remover, reactions of
// the owner, hostility of a wanderer. The owner says where the piece goes.
//
// This is the only way in which pieces are removed in play. RemovePieces() runs it and tells the points, mostly for
// KavonPlayerEntity::RemoveThesePieces: that removes all pieces of one owner, and adds what follows from the whole.
class RemovePiece : public KavonAction {
 public:
  // With `combatRemove`, the removal is part of a battle; with `makeHostile`, a wanderer that removes a warrior makes
  // an enemy. The undo node, if any, learns of the points and reactions.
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

// Removes them one by one. One line of the log then tells what they have scored together, if anything.
Steps<ActionPtr> RemovePieces(std::vector<Entity*> pieces, KavonPlayerEntity* source, bool combatRemove,
                              bool makeHostile, UndoNode* parentUndoNode);

}  // namespace game
