/*
 * Expands the attribute list of the header into definitions. The includes supply the full types
 * that the header only declares.
 */
#include "engine/tc_attributes.h"

#include "engine/entities/game_log.h"
#include "engine/entities/intent_fitness.h"
#include "engine/entities/opponent_reaction.h"
#include "engine/entities/stack_modifier.h"
#include "engine/entities/trigger.h"
#include "foundation/attributes/define_attributes.h"
#include "foundation/localization/localizable_text.h"

namespace engine::TCAttributes {
DEFINE_ATTRIBUTES(TC_ATTRIBUTES)
}
