#pragma once

#include "game/match/kavon_action.h"

// Put what a player chose in its place. Each is run by a picker: `Targeting(Make<PlacePieceAtTarget>(pawn, match),
// pick)`
namespace game {

class KavonBoardNode;

// Places a piece in the node that was chosen. The question may offer the undo ability as well: then that runs instead.
class PlacePieceAtTarget : public KavonAction {
 public:
  PlacePieceAtTarget(Entity& piece, KavonMatch& match) : KavonAction(match), piece(piece) {}

  KavonBoardNode* returnClearing = nullptr;  // where it went, if it did
  UndoNode* returnUndoNode = nullptr;        // a set-up that can be taken back has one

 private:
  Steps<ActionPtr> execute() override;

  Entity& piece;
};

// Moves the entity that was chosen to a fixed place.
class PlaceSelectedPieceAtTarget : public KavonAction {
 public:
  PlaceSelectedPieceAtTarget(Entity& destination, KavonMatch& match) : KavonAction(match), destination(destination) {}

  Entity* chosenTarget = nullptr;

 private:
  Steps<ActionPtr> execute() override;

  Entity& destination;
};

// Moves all entities of an answer, and notes them down on the latest undo node.
class PlaceAllSelectedPiecesAtTarget : public KavonAction {
 public:
  PlaceAllSelectedPiecesAtTarget(Entity& destination, KavonMatch& match)
      : KavonAction(match), destination(destination) {}

 private:
  Steps<ActionPtr> execute() override;

  Entity& destination;
};

}  // namespace game
