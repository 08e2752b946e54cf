#pragma once

#include "ai/ai.h"
#include "foundation/attributes/attributes.h"

namespace foundation {
struct SelectionMessage;
}

namespace ai {

class AIProfile;

// Helps to stop a rival that rules all clearings that its dominance card requires, and would therefore win at the start
// of its next turn. Returns the answer that best helps to take such clearings from the rival. It is given as attributes
// of a SelectionFilter. Returns no attributes if there is no such rival, if no answer helps, or if the player's level
// never intervenes.
MutableAttributes StepAgainstDominance(AIProfile& profile, const SelectionMessage& question);

}  // namespace ai
