#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "ai/automated/preferences.h"
#include "game/factions/tickwell/wendbot_player.h"

// How the automated wanderer moves. It exhausts one fresh item for each clearing that it enters.
namespace ai {

using Goal = std::function<bool(const KavonBoardNode&)>;

// Returns the clearings on a shortest path from the pawn to a goal. The path is empty if the pawn already stands at a
// goal. Returns nullopt if the bot can't reach a goal, or can't pay for the whole path.
//
// If there are several shortest paths, returns the one whose first clearing has the lowest value of `sorter`. If they
// have the same first clearing, the second clearing decides, and so on.
std::optional<Nodes> PathToNearestClearingWith(const WendbotPlayer& bot, const Goal& isGoal,
                                               const Measure& sorter = ClearingPriority);
// Moves the pawn along the path. Unlike the bot's other actions, this also exhausts items on the battle track, after
// those in the satchel.
Steps<ActionPtr> Walk(WendbotPlayer* bot, Nodes path);

// Returns a forest next to the pawn, chosen at random by the match's generator, or null if there is none.
KavonBoardNode* DrawAdjacentForest(WendbotPlayer& bot);
// Moves the pawn to the forest for free, and logs it.
Steps<ActionPtr> HideIn(WendbotPlayer* bot, KavonBoardNode* forest);

}  // namespace ai
