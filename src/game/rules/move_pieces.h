#pragma once

#include <vector>

#include "game/match/kavon_action.h"
#include "game/records/playmat_records.h"
#include "game/rules/kavon_game_log.h"

namespace game {

class KavonBoardNode;

// The current player moves pieces from one node to another, and is asked where to, and how many. A wanderer may take
// along warriors of an ally. Afterwards, `succeeded` says whether anything moved.
//
//   auto move = Make<MovePieces>(*clearing, match);
//   move->returnLogInfo = true;
//   co_yield move;
//   if (!move->succeeded) co_return;
//   co_yield move->NoteStep(this);  // lets the player undo the move, if possible
//   co_yield move->Report();        // adds the move to the game log
class MovePieces : public KavonAction {
 public:
  // The source is a node, or a warrior that stands in one.
  MovePieces(Entity& source, KavonMatch& match) : KavonAction(match), source(source) {}

  ActionPtr successAction;                           // runs once the move is settled, before the pieces move
  int bonusBoots = 0;                                // the boots that a wanderer needn't pay for this move
  KavonBoardNode* preselectedDestination = nullptr;  // if set, the player isn't asked where to
  bool showSkip = false;                             // the questions offer to skip the move instead of canceling it
  // If true, this action adds no entries to the game log, but leaves that to the caller, who mostly calls Report().
  bool returnLogInfo = false;
  std::vector<KavonGameLog> returnedGameLogs;

  // The move that was made. It is kept here, because the playmat's MoveInfo is cleared after the move.
  MoveInfo successfulMoveInfo;

  // Holds what the scenario's `afterMove` function has added to the move, so that the scenario's `undoMove` function
  // can undo it (see ScenarioScript). Null if nothing was added.
  UndoNode* addedByScenario = nullptr;

  // Makes the move a step that the player can undo. If `ability` is given, this ability is used to undo the step. If
  // the move can't be undone, all earlier steps become final, because undoing only those would leave the board in
  // disorder.
  ActionPtr NoteStep(const AbilityDefinition* ability = nullptr);
  // The undo node that NoteStep() has created, or null. To make the move a part of another step, set this to the undo
  // node of that step before you call NoteStep().
  UndoNode* step = nullptr;
  // Adds the entries of `returnedGameLogs` to the game log. If `step` is set, the entries are removed again when that
  // step is undone.
  ActionPtr Report();

  // Returns whether the player may undo the move. That isn't possible if somebody reacts to it.
  bool WasUndoableMove() const;
  // Records the move on `undoNode`, so that TakeBackMove() can undo it. The node `addedByScenario`, if any, becomes a
  // child of `undoNode`. An undo node can hold up to two moves.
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

// Undoes the moves that are recorded on an undo node, and what the scenario's `afterMove` function did.
Steps<ActionPtr> TakeBackMove(UndoNode* node);

// Moves pieces of the current player, and logs that unless `isUndo` is true. If the playmat's MoveInfo names an ally,
// moves the wanderer and `numToMove` of the ally's warriors.
class MoveXPiecesToTarget : public KavonAction {
 public:
  MoveXPiecesToTarget(int numToMove, KavonBoardNode& from, KavonBoardNode& to, KavonMatch& match, bool isUndo = false)
      : KavonAction(match), numToMove(numToMove), from(from), to(to), isUndo(isUndo) {}

  // If true, the log entries are put into `returnedGameLogs`, and not into the game log.
  bool returnLogInfo = false;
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

// Returns whether the player may move from one node to its neighbor. Usually the player has to rule one of the two.
bool IsValidNeighborToMoveTo(KavonBoardNode& neighbor, KavonPlayerEntity& player, KavonBoardNode& starting);

// A move without questions, for automated opponents. The player must be the current one.
ActionPtr AutoMovePieces(KavonPlayerEntity& player, KavonBoardNode& source, KavonBoardNode& destination,
                         int numWarriorsToMove);

}  // namespace MovePiecesUtil

}  // namespace game
