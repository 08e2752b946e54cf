#pragma once

#include "game/match/kavon_action.h"

// Actions that carry out what a player has chosen. They place a piece in the chosen node, or move the chosen pieces to
// a fixed place. In this example, `pick` asks the player:
//
//   co_yield Targeting(Make<PlacePieceAtTarget>(pawn, match), pick);
namespace game {

class KavonBoardNode;

// Places a piece in the node of the board that the player chose. If the player chose the undo ability instead, this
// undoes the latest step and places nothing.
class PlacePieceAtTarget : public KavonAction {
 public:
  PlacePieceAtTarget(Entity& piece, KavonMatch& match) : KavonAction(match), piece(piece) {}

  KavonBoardNode* returnClearing = nullptr;  // where the piece was placed, or null
  UndoNode* returnUndoNode = nullptr;        // null unless the player can undo this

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

// Moves all chosen entities to a fixed place, and records them on the latest undo node.
class PlaceAllSelectedPiecesAtTarget : public KavonAction {
 public:
  PlaceAllSelectedPiecesAtTarget(Entity& destination, KavonMatch& match)
      : KavonAction(match), destination(destination) {}

 private:
  Steps<ActionPtr> execute() override;

  Entity& destination;
};

}  // namespace game
