#pragma once

#include "ai/ai.h"
#include "foundation/attributes/attributes.h"

namespace foundation {
struct SelectionMessage;
}

namespace ai {

class AIProfile;

// How a question is answered against a rival that would win by a dominance card as its next turn begins, in the
// attributes of a filter. Empty when there is no such rival, or the question leads no nearer to breaking its rule.
MutableAttributes StepAgainstDominance(AIProfile& profile, const SelectionMessage& question);

}  // namespace ai
