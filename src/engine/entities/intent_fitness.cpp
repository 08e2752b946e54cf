#include "engine/entities/intent_fitness.h"

#include "foundation/json/json.h"

namespace engine {

// It never leaves the match.
DESCRIBE_RECORD(IntentFitness, void)

}  // namespace engine
