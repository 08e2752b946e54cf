#pragma once

#include <functional>
#include <vector>

#include "game/game.h"

namespace engine {
class AbilityDefinition;
class Entity;
}  // namespace engine

// The abilities of a player or card: they stand under its child "Abilities".
namespace game::MatchUtility {

using AbilityFilter = std::function<bool(AbilityDefinition& ability)>;

// The abilities that pass the filter, in their order. None where there is no entity, or one without abilities.
std::vector<AbilityDefinition*> SelectAbilities(const Entity* entity, const AbilityFilter& filter);
// Those of all entities, one entity after the other.
std::vector<AbilityDefinition*> SelectAbilities(const std::vector<Entity*>& entities, const AbilityFilter& filter);

// The first ability that passes the filter. There must be one; std::invalid_argument is thrown when there isn't.
AbilityDefinition& SelectSingleAbility(const Entity& entity, const AbilityFilter& filter);

}  // namespace game::MatchUtility
