#pragma once

#include "client/match/match.h"
#include "game/enums.h"
#include "runtime/steps.h"
#include "runtime/wait.h"

namespace client::match {

// Adds the scenes of a map, its board and its battlefield, to those that are loaded. A map without scenes of its own
// gets those of the autumn, as the rules give it that board.
Steps<Wait> LoadBoard(MapLayout map);

// The map whose board is loaded, or MapLayout::Invalid.
MapLayout CurrentlyLoadedBoardMapLayout();

}  // namespace client::match
