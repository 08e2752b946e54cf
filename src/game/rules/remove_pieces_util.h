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

// What follows when several pieces of one owner are removed at once. Each is called before the pieces leave. The first
// three look at the pieces then, the last one when it runs.
namespace RemovePiecesUtil {

// Notes down where the industrial faction lost warriors, whom its field hospital may bring back later.
ActionPtr FieldHospitalAction(const std::vector<Entity*>& pieces, KavonMatch& match, UndoNode* parentUndoNode);
// Takes back what that noted down on the undo node.
Steps<ActionPtr> UndoOstrelDeferFieldHospital(UndoNode* node);
// An automated opponent with hospitals gets two warriors back at its keep when it loses two or more in another's turn.
ActionPtr MechanicalHospitalsAction(const std::vector<Entity*>& pieces, KavonMatch& match);
// The leader of the decree faction that scores a point for buildings and tokens, however many.
ActionPtr LeaderPowerAction(const std::vector<Entity*>& pieces, KavonPlayerEntity& source, UndoNode* parentUndoNode);
// Tells that an automated opponent has taxed the victim of a battle; the points are gone already.
ActionPtr WarTaxActions(std::vector<Entity*> pieces, KavonPlayerEntity& victim, KavonPlayerEntity& source);
// The same for so many buildings and tokens, which is how a battle sums them up at its end. What the victim has paid
// for them is all since WarTaxPaid() answered `paidBefore`.
ActionPtr TellWarTax(const KavonPlayerEntity& victim, int piecesLost, int paidBefore);
int WarTaxPaid(const KavonPlayerEntity& player);

}  // namespace RemovePiecesUtil

}  // namespace game
