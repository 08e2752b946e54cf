/*
 * Gives each member of Objective a JSON key of the same name.
 */
#include "game/records/objective.h"

#include "foundation/json/json.h"

namespace game {

DESCRIBE_RECORD(Objective, void, MEMBER(id, "id"), MEMBER(locStr, "locStr"), MEMBER(current, "current"),
                MEMBER(max, "max"))

}  // namespace game
