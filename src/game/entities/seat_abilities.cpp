/*
 * Checks whether an ability has a given type and a payable cost, and whether a seat's
 * configuration lists a trait.
 */
#include <algorithm>

#include "engine/actions/cost_action.h"
#include "engine/entities/ability.h"
#include "game/attributes.h"
#include "game/entities/kavon_player_entity.h"
#include "game/setup/player_init_data.h"

// Abilities and traits of a seat.
namespace game {

bool KavonPlayerEntity::AbilityTypeFilterCanRun(AbilityDefinition& ability, AbilityTypes type, const Context& context) {
  // The type is compared first, so no cost is worked out for other abilities.
  return ability.GetAttributeValue(KavonAttributes::AbilityType, AbilityTypes::None) == type &&
         ability.Cost(context)->CanBePaid(context);
}

bool KavonPlayerEntity::HasTickwellTrait(const ArchetypeID& trait) {
  const auto& config = tpMatchInitData->tickwellConfig;
  // A seat without this configuration has no traits.
  return config && std::ranges::count(config->traits, trait) > 0;
}

}  // namespace game
