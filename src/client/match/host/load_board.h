#pragma once

#include "client/match/match.h"
#include "game/enums.h"
#include "runtime/steps.h"
#include "runtime/wait.h"

namespace client::match {

// Loads the two scenes of a map, its board and its battlefield, in addition to those already loaded. A map without
// scenes of its own gets those of the autumn map, because the rules use that board for it, too.
Steps<Wait> LoadBoard(MapLayout map);

// The map whose board is loaded, or MapLayout::Invalid.
MapLayout CurrentlyLoadedBoardMapLayout();

}  // namespace client::match
