/*
 * Looks up abilities among the children of an entity's "Abilities" child. The other two functions
 * build on the first one, so its order and its empty result for a missing holder carry over to
 * them.
 */
#include "game/match_utility.h"

#include <algorithm>
#include <stdexcept>

#include "engine/entities/ability.h"

namespace game::MatchUtility {

std::vector<AbilityDefinition*> SelectAbilities(const Entity* entity, const AbilityFilter& filter) {
  std::vector<AbilityDefinition*> abilities;
  const Entity* holder = entity ? entity->GetChild("Abilities") : nullptr;
  if (!holder) return abilities;
  for (Entity* child : holder->Children()) {
    // Children of another type are dropped before the filter runs, so the filter always gets a
    // real ability.
    auto* ability = dynamic_cast<AbilityDefinition*>(child);
    if (ability && filter(*ability)) abilities.push_back(ability);
  }
  return abilities;
}

std::vector<AbilityDefinition*> SelectAbilities(const std::vector<Entity*>& entities, const AbilityFilter& filter) {
  std::vector<AbilityDefinition*> abilities;
  for (const Entity* entity : entities)
    std::ranges::copy(SelectAbilities(entity, filter), std::back_inserter(abilities));
  return abilities;
}

AbilityDefinition& SelectSingleAbility(const Entity& entity, const AbilityFilter& filter) {
  const std::vector<AbilityDefinition*> abilities = SelectAbilities(&entity, filter);
  // Several matches are no error: the first child that passes is taken.
  if (abilities.empty()) throw std::invalid_argument("No ability of this kind: " + entity.ToString());
  return *abilities.front();
}

}  // namespace game::MatchUtility
