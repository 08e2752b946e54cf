#include "engine/entities/intent_fitness.h"

#include "foundation/json/json.h"

namespace engine {

// No members are listed here, because an IntentFitness is never sent or saved.
DESCRIBE_RECORD(IntentFitness, void)

}  // namespace engine
