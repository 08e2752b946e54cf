#pragma once

#include "engine/match/match.h"
#include "foundation/messages/selection_request.h"
#include "game/game.h"

namespace game {

// Removes the choice to undo the last step from a question. Questions to a person may offer it, but a computer never
// undoes anything.
void RemoveUndo(SelectionMessage& question, const Match& match);

}  // namespace game
