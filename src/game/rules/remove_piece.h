#pragma once

#include <vector>

#include "game/match/kavon_action.h"

namespace game {

// Removes one piece from the board, with all that the rules have follow from it: points for the remover, reactions of
// the owner, hostility of a wanderer. The owner says where the piece goes.
//
// This is the only way in which pieces are removed in play, and mostly KavonPlayerEntity::RemoveThesePieces runs it:
// that removes all pieces of one owner, and adds what follows from the whole.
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

  Entity& piece;
  KavonPlayerEntity& source;
  bool combatRemove;
  bool makeHostile;
  UndoNode* parentUndoNode;
};

// What follows when several pieces of one owner are removed at once. The first three look at the pieces when they are
// called, which must be before the pieces leave; the last one when it runs.
namespace RemovePiecesUtil {

// Notes down where the industrial faction lost warriors, whom its field hospital may bring back later.
ActionPtr FieldHospitalAction(const std::vector<Entity*>& pieces, KavonMatch& match, UndoNode* parentUndoNode);
// An automated opponent with hospitals gets two warriors back at its keep when it loses two or more in another's turn.
ActionPtr MechanicalHospitalsAction(const std::vector<Entity*>& pieces, KavonMatch& match);
// The leader of the decree faction that scores a point for buildings and tokens, however many.
ActionPtr LeaderPowerAction(const std::vector<Entity*>& pieces, KavonPlayerEntity& source, UndoNode* parentUndoNode);
// Tells that an automated opponent has taxed the victim of a battle; the points are gone already.
ActionPtr WarTaxActions(std::vector<Entity*> pieces, KavonPlayerEntity& source);

}  // namespace RemovePiecesUtil

}  // namespace game
