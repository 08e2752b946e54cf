#pragma once

#include "ai/ai.h"
#include "foundation/json/value.h"

namespace foundation {
struct SelectionMessage;
}

namespace ai {

class AIProfile;

// Returns the answer that a lesson prescribes. If it prescribes none for the question, returns the answer that best
// hinders a rival who is about to win. Returns a null value if the player is free to choose, or if the prescribed
// choice doesn't fit the question.
Value PredeterminedAnswer(AIProfile& profile, const SelectionMessage& question);

}  // namespace ai
