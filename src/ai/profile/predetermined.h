#pragma once

#include "ai/ai.h"
#include "foundation/json/value.h"

namespace foundation {
struct SelectionMessage;
}

namespace ai {

class AIProfile;

// The answer that a lesson's filter dictates or, where no filter is meant for the question, the need to stop the
// leader. None when the player is free to choose: also when what is dictated doesn't fit the question.
Value PredeterminedAnswer(AIProfile& profile, const SelectionMessage& question);

}  // namespace ai
