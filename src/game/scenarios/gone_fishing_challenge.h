#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/board/path_segment.h"

namespace game {

class MovePieces;

// Fish swim in the river during each turn of the human player. A move along their stretch of the river catches them.
// Until the turn ends, each caught fish is a crafting piece of its suit for the trading faction.
namespace GoneFishingChallenge {

// Returns each stretch of the river once, in the order of the board's nodes.
std::vector<PathSegment> RiverSegments(const KavonMatch& match);

// Called when the human player's turn begins. Puts one or two fish into the river. Two become more likely with each
// turn that had only one.
Steps<ActionPtr> DeployFishies(KavonMatch* match);
// Called when the human player's turn ends. Removes all fish, including those that were caught.
Steps<ActionPtr> RemoveFishies(KavonMatch* match);
// Called after each move in the human player's turn. If the move followed a stretch of the river with a fish, catches
// the fish.
Steps<ActionPtr> CatchFish(MovePieces* move);
// Undoes CatchFish(): the fish recorded on `note` swims in the river again.
Steps<ActionPtr> ReleaseFish(Entity* note);

}  // namespace GoneFishingChallenge
}  // namespace game
