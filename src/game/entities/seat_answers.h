#pragma once

#include "engine/match/match.h"
#include "foundation/messages/selection_request.h"
#include "game/game.h"

namespace game {

// A person's question may offer to take back the last step. The computer never does.
void RemoveUndo(SelectionMessage& question, const Match& match);

}  // namespace game
