#pragma once

#include "engine/engine.h"
#include "foundation/json/value.h"

namespace foundation {
struct SelectionMessage;
}

namespace engine {

// Checks an answer against its question. Throws std::invalid_argument with a sentence that says what is wrong: the
// counter, the kind of answer, a choice that wasn't offered, too many or too few choices, or declining a forced
// question.
//
// Most rules trust the answers that they get, because the client only lets a person choose what is on offer. A host
// that takes answers from any other program must call this first.
void CheckAnswer(const SelectionMessage& question, const Value& answer);

}  // namespace engine
