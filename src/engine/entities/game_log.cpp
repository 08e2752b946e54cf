#include "engine/entities/game_log.h"

#include "foundation/attributes/attributes.h"
#include "foundation/json/json.h"

namespace engine {

// clang-format off
DESCRIBE_RECORD(SerializedGameLog, void,
                MEMBER(attributes, "attributes"))
// clang-format on

}  // namespace engine
