#pragma once

#include <vector>

#include "game/match/kavon_action.h"
#include "game/records/playmat_records.h"
#include "game/rules/kavon_game_log.h"

namespace game {

class KavonBoardNode;

// The current player moves pieces from one node to another: asks where to, and how many. A wanderer may take warriors
// of an ally along. `succeeded` tells afterwards whether anything moved.
//
//   auto move = Make<MovePieces>(*clearing, match);
//   move->returnLogInfo = true;
//   co_yield move;
//   if (!move->succeeded) co_return;
//   co_yield move->NoteStep(this);
//   if (move->step) co_yield move->step->ChangeAttribute(KavonAttributes::Cost, boots);
//   co_yield move->Report();
class MovePieces : public KavonAction {
 public:
  // The source is a node, or a warrior that stands in one.
  MovePieces(Entity& source, KavonMatch& match) : KavonAction(match), source(source) {}

  ActionPtr successAction;                           // runs once the move is settled, before the pieces move
  int bonusBoots = 0;                                // see KavonPlayerEntity::GetNodesToMoveTo
  KavonBoardNode* preselectedDestination = nullptr;  // the player isn't asked where to
  bool showSkip = false;                             // the questions offer to skip the move instead of cancelling it
  // Leaves it to the caller to add the lines of the log, mostly by Report().
  bool returnLogInfo = false;
  std::vector<KavonGameLog> returnedGameLogs;

  // The move that was made. The playmat's own record is empty again by then.
  MoveInfo successfulMoveInfo;

  // What the rules of a scenario have added to the move, for their `undoMove`. None where they have added nothing.
  UndoNode* addedByScenario = nullptr;

  // Makes the move a step that the player can take back, by the ability if there is one. Where it can't be taken back,
  // all earlier steps become final: taking back one of them while this move stays would bring the board into disorder.
  ActionPtr NoteStep(const AbilityDefinition* ability = nullptr);
  // The node of that step, or none. A move joins the step that is set here before.
  UndoNode* step = nullptr;
  // Adds the lines that were left to the caller, under that node.
  ActionPtr Report();

  // Whether the player may take the move back: not where somebody reacts to it.
  bool WasUndoableMove() const;
  // Notes the move down on an undo node, which holds up to two, with what the scenario has added.
  ActionPtr AddMoveInfoToUndoNode(UndoNode& undoNode) const;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> noteStep(const AbilityDefinition* ability);
  Steps<ActionPtr> settle(KavonBoardNode* from);
  Steps<ActionPtr> chooseAlly(KavonBoardNode* from);
  Steps<ActionPtr> chooseDestination(KavonBoardNode* from);
  Steps<ActionPtr> chooseNumber(KavonBoardNode* from);
  int movablePieces(const KavonBoardNode& from) const;

  Entity& source;
  KavonPlayerEntity* player = nullptr;
};

// Takes back the moves that a node holds, and what a scenario has added to them.
Steps<ActionPtr> TakeBackMove(UndoNode* node);

// Moves pieces of the current player, and tells of it. With an ally in the playmat's MoveInfo, it is the wanderer who
// moves, and so many of the ally's warriors.
class MoveXPiecesToTarget : public KavonAction {
 public:
  MoveXPiecesToTarget(int numToMove, KavonBoardNode& from, KavonBoardNode& to, KavonMatch& match, bool isUndo = false)
      : KavonAction(match), numToMove(numToMove), from(from), to(to), isUndo(isUndo) {}

  bool returnLogInfo = false;  // as in MovePieces
  std::vector<KavonGameLog> returnedGameLogs;

 private:
  Steps<ActionPtr> execute() override;
  std::vector<KavonGameLog> logLines(const KavonPlayerEntity& player, int number,
                                     const std::vector<Entity*>& warriors) const;

  int numToMove;
  KavonBoardNode& from;
  KavonBoardNode& to;
  bool isUndo;
};

namespace MovePiecesUtil {

// Whether the player may move from one node to its neighbour. Mostly that takes rule of one of the two.
bool IsValidNeighborToMoveTo(KavonBoardNode& neighbor, KavonPlayerEntity& player, KavonBoardNode& starting);

// A move without questions, for automated opponents. The player must be the current one.
ActionPtr AutoMovePieces(KavonPlayerEntity& player, KavonBoardNode& source, KavonBoardNode& destination,
                         int numWarriorsToMove);

}  // namespace MovePiecesUtil

}  // namespace game
