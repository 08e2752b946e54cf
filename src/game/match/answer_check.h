#pragma once

#include "foundation/json/value.h"
#include "game/game.h"

namespace foundation {
struct SelectionMessage;
}

namespace game {

// Holds an answer against its question, also against what only this game asks for. Throws std::invalid_argument with a
// sentence that says what doesn't fit.
void CheckGameAnswer(const SelectionMessage& question, const Value& answer);

}  // namespace game
