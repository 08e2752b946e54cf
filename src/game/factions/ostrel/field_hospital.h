#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

namespace engine {
class UndoNode;
}

// The field hospital of the industrial faction: for a card that matches the clearing where it lost warriors, as many
// come back at the keep. Each removal is a batch of its own, which waits in the player's FieldHospitalLocations until
// it is paid for or declined; one that can't be paid for when its time comes lapses. All read the match when they are
// stepped.
namespace game {

class OstrelBryxPlayer;

// Settles all batches, the largest first. It runs in the player's own turn, before whatever is asked there.
Steps<ActionPtr> DeferredFieldHospitalChoice(OstrelBryxPlayer* player);

// Losses at the keep itself don't wait for that. The first is told of each piece that is about to fall, and raises the
// playmat's FieldHospitalAtKeep; the second then settles the earliest batch there, in the other player's turn.
Steps<ActionPtr> KeepFieldHospitalAction(OstrelBryxPlayer* player, Entity* removed);
Steps<ActionPtr> FieldHospitalAtKeepChoice(OstrelBryxPlayer* player);
// Whether the others must reckon with that for a piece which is about to fall. They don't know the suits of the hand.
bool KeepFieldHospitalIsPossible(OstrelBryxPlayer& player, const Entity& removed);

// Takes back paying or declining: the batch waits again.
Steps<ActionPtr> OstrelFieldHospitalUndo(UndoNode* node);

}  // namespace game
