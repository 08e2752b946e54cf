#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/game.h"

namespace engine {
class UndoNode;
}

namespace game {

class KavonMatch;
class KavonPlayerEntity;

// Creates the actions that follow when several pieces of one owner are removed at once. Call the functions that take
// `pieces` before the pieces leave the board, because some of them check where the pieces are. Run the returned actions
// after the removal.
namespace RemovePiecesUtil {

// Records where the industrial faction loses warriors, which its field hospital may bring back later.
ActionPtr FieldHospitalAction(const std::vector<Entity*>& pieces, KavonMatch& match, UndoNode* parentUndoNode);
// Undoes FieldHospitalAction(), by what it has recorded on the undo node.
Steps<ActionPtr> UndoOstrelDeferFieldHospital(UndoNode* node);
// An automated opponent with hospitals gets up to two warriors back at its keep when it loses two or more in another
// player's turn.
ActionPtr MechanicalHospitalsAction(const std::vector<Entity*>& pieces, KavonMatch& match);
// Scores a point for the decree faction if its leader is the Wrecker and it removes buildings or tokens, however many.
ActionPtr LeaderPowerAction(const std::vector<Entity*>& pieces, KavonPlayerEntity& source, UndoNode* parentUndoNode);
// Announces that an automated opponent has taxed the victim for lost buildings and tokens. RemovePiece has already
// subtracted the points. Does nothing during a battle, which announces the tax at its end.
ActionPtr WarTaxActions(std::vector<Entity*> pieces, KavonPlayerEntity& victim, KavonPlayerEntity& source);
// Announces the tax for `piecesLost` buildings and tokens. A battle calls this at its end. `paidBefore` is what
// WarTaxPaid() returned before the pieces were lost. The log entry shows how much the victim has paid since.
ActionPtr TellWarTax(const KavonPlayerEntity& victim, int piecesLost, int paidBefore);
int WarTaxPaid(const KavonPlayerEntity& player);

}  // namespace RemovePiecesUtil

}  // namespace game
