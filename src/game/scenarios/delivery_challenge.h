#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonMatch;
class MovePieces;

// Presents, which are named eggs here, appear where the person has no piece. Moving there opens them, each for a
// warrior; a computer that gets there first takes one each turn, for a point.
namespace DeliveryChallenge {

// As the person's turn begins: a present each for one or two clearings.
Steps<ActionPtr> DeployEggs(KavonMatch* match);
// As any other turn begins.
Steps<ActionPtr> CrackEggs(KavonMatch* match);
// After a move of the person: those of the first clearing that holds both presents and a piece of the person.
Steps<ActionPtr> OpenEggs(MovePieces* move);
// Takes that back.
Steps<ActionPtr> CloseEggs(Entity* note);

}  // namespace DeliveryChallenge
}  // namespace game
