#pragma once

#include "engine/engine.h"
#include "foundation/json/value.h"

namespace foundation {
struct SelectionMessage;
}

namespace engine {

// Holds an answer against its question, and throws std::invalid_argument with a sentence that says what doesn't fit:
// the counter, the kind of answer, something that wasn't offered, too many or too few, a refusal of what is forced.
//
// The rules trust their answers, as a client only lets a person choose what is on offer. A host that takes answers from
// any other program calls this first.
void CheckAnswer(const SelectionMessage& question, const Value& answer);

}  // namespace engine
