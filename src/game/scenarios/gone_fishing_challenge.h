#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/board/path_segment.h"

namespace game {

class MovePieces;

// Fish swim in the river for one turn of the person. Whoever moves along their stretch catches them, and each is a
// crafting piece of its suit for the trading faction until that turn ends.
namespace GoneFishingChallenge {

// Each stretch of the river once, in the order of the board.
std::vector<PathSegment> RiverSegments(const KavonMatch& match);

// As the person's turn begins: one fish, or two, which gets likelier with each turn that had only one.
Steps<ActionPtr> DeployFishies(KavonMatch* match);
// As it ends: those that were caught as well.
Steps<ActionPtr> RemoveFishies(KavonMatch* match);
// After a move of the person.
Steps<ActionPtr> CatchFish(MovePieces* move);
// What it has caught swims in the river again.
Steps<ActionPtr> ReleaseFish(Entity* note);

}  // namespace GoneFishingChallenge
}  // namespace game
