#pragma once

#include "foundation/json/value.h"
#include "game/game.h"

namespace foundation {
struct SelectionMessage;
}

namespace game {

// Checks an answer against its question, also by the rules that only this game has. Throws std::invalid_argument with a
// sentence that says what is wrong.
void CheckGameAnswer(const SelectionMessage& question, const Value& answer);

}  // namespace game
