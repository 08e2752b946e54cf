#pragma once

#include <functional>
#include <vector>

#include "game/game.h"

namespace engine {
class AbilityDefinition;
class Entity;
}  // namespace engine

// Functions that find abilities of a player or a card. An entity keeps its abilities as children of its child
// "Abilities".
namespace game::MatchUtility {

using AbilityFilter = std::function<bool(AbilityDefinition& ability)>;

// Returns the entity's abilities that pass the filter, in their order. The result is empty if `entity` is nullptr or
// has no abilities.
std::vector<AbilityDefinition*> SelectAbilities(const Entity* entity, const AbilityFilter& filter);
// Returns the matching abilities of all `entities`, one entity after the other.
std::vector<AbilityDefinition*> SelectAbilities(const std::vector<Entity*>& entities, const AbilityFilter& filter);

// Returns the first ability that passes the filter. Throws std::invalid_argument if there is none.
AbilityDefinition& SelectSingleAbility(const Entity& entity, const AbilityFilter& filter);

}  // namespace game::MatchUtility
