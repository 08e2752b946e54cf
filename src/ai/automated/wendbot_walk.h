#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "ai/automated/preferences.h"
#include "game/factions/tickwell/wendbot_player.h"

// How the automated wanderer gets about. It pays a fresh item for each clearing that it enters.
namespace ai {

using Goal = std::function<bool(const KavonBoardNode&)>;

// The clearings on a shortest way from the pawn to one that is a goal: none of them when it stands in one, and no way
// at all when it can't pay for the whole of it. Of equal ways it takes, step by step, the neighbour that measures
// least.
std::optional<Nodes> PathToNearestClearingWith(const WendbotPlayer& bot, const Goal& isGoal,
                                               const Measure& sorter = ClearingPriority);
// Unlike all other steps, a walk also spends the items of the battle track, after those of the satchel.
Steps<ActionPtr> Walk(WendbotPlayer* bot, Nodes path);

// A forest next to the pawn, drawn by the match; none where there is none.
KavonBoardNode* DrawAdjacentForest(WendbotPlayer& bot);
// The pawn goes there for free, and the log tells of it.
Steps<ActionPtr> HideIn(WendbotPlayer* bot, KavonBoardNode* forest);

}  // namespace ai
