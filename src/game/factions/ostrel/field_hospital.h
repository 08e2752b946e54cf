#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

namespace engine {
class UndoNode;
}

// The field hospital of the industrial faction. When the faction has lost warriors, it may spend a card that matches
// their clearing to bring them back at the keep. The warriors of each removal are a batch of their own, which waits in
// the player's FieldHospitalLocations until it is paid for or declined. A batch is dropped if the player can't pay when
// it is settled.
//
// The coroutines read the state of the match when they are run, not when they are created.
namespace game {

class OstrelBryxPlayer;

// Settles all batches of lost warriors, the largest first. For each batch, the player may spend a card to bring the
// warriors back. Called in the player's own turn, before the player is asked anything else.
Steps<ActionPtr> DeferredFieldHospitalChoice(OstrelBryxPlayer* player);

// Warriors that are lost at the keep in another player's turn can be brought back in that same turn.
// KeepFieldHospitalAction() is called for a piece that is about to be removed. If the player could pay for the return
// of this piece, the function sets the playmat's attribute FieldHospitalAtKeep. After the removal,
// FieldHospitalAtKeepChoice() asks the player. After several removals, it only asks about the first.
Steps<ActionPtr> KeepFieldHospitalAction(OstrelBryxPlayer* player, Entity* removed);
Steps<ActionPtr> FieldHospitalAtKeepChoice(OstrelBryxPlayer* player);
// Returns whether the other players must expect a field hospital at the keep when `removed` is removed. They don't know
// the suits of the cards in the hand, so any card counts.
bool KeepFieldHospitalIsPossible(OstrelBryxPlayer& player, const Entity& removed);

// Undoes the player's decision whether to pay a card for the return of a batch of lost warriors. The player is then
// asked about this batch again.
Steps<ActionPtr> OstrelFieldHospitalUndo(UndoNode* node);

}  // namespace game
