#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonMatch;
class MovePieces;

// Presents, which are named eggs here, appear in clearings where the person has no piece. The person opens them by
// moving there, and gets a warrior for each. A computer player that gets there first takes one each turn, and scores a
// point for it.
namespace DeliveryChallenge {

// Called when the person's turn begins. Puts a present into each of one or two clearings.
Steps<ActionPtr> DeployEggs(KavonMatch* match);
// Called when the turn of a computer player begins. The player takes a present from a clearing where it has a piece.
Steps<ActionPtr> CrackEggs(KavonMatch* match);
// Called after a move of the person. Opens the presents in the first clearing that holds both presents and a piece of
// the person.
Steps<ActionPtr> OpenEggs(MovePieces* move);
// Undoes OpenEggs(), by what it has recorded on `note`.
Steps<ActionPtr> CloseEggs(Entity* note);

}  // namespace DeliveryChallenge
}  // namespace game
