/*
 * Turns the recommendations for a choice into one table that lists the strengths for each entity.
 * They arrive either as pairs of entity and preference or as entities grouped by strength, and
 * each form sets its own fallback for entities that aren't in the table. HintStrength() uses that
 * fallback, while HintStrengths() returns an empty list instead.
 */
#include "client/match/nodes/choices.h"

#include <stdexcept>
#include <string>

namespace client::match {

IHintedEntitySelection::IHintedEntitySelection(const std::vector<std::pair<EntityID, TargetPreference>>& preferences)
    : unhinted(TargetStrength::Strong) {
  // Keeps the order of the pairs, because HintStrength() returns the first one: Suboptimal, then
  // Optimal for the same entity gives {Weak, Strong}, and so Weak.
  for (const auto& [entity, preference] : preferences) strengths[entity].push_back(PreferenceToStrength(preference));
}

IHintedEntitySelection::IHintedEntitySelection(const HintTargetMap& hints) : unhinted(TargetStrength::Weak) {
  for (const auto& [strength, entities] : hints) {
    for (const EntityID& entity : entities) strengths[entity].push_back(strength);
  }
}

TargetStrength IHintedEntitySelection::HintStrength(EntityID entity) const {
  const auto* found = strengths.Find(entity);
  // A list is created only together with its first strength, so front() has an element here.
  return found ? found->front() : unhinted;
}

std::vector<TargetStrength> IHintedEntitySelection::HintStrengths(EntityID entity) const {
  const auto* found = strengths.Find(entity);
  return found ? *found : std::vector<TargetStrength>();
}

TargetStrength PreferenceToStrength(TargetPreference preference) {
  switch (preference) {
    case TargetPreference::Optimal:
      return TargetStrength::Strong;
    case TargetPreference::Suboptimal:
      return TargetStrength::Weak;
    case TargetPreference::ForcedAttacker:
      return TargetStrength::Forced;
    case TargetPreference::Depleted:
      return TargetStrength::Depleted;
    case TargetPreference::Super:
      return TargetStrength::Super;
  }
  throw std::invalid_argument("Unsupported TargetPreference: " + std::to_string(static_cast<int>(preference)));
}

void RefuseSelect() { throw std::logic_error("Attempted to select an entity that was not valid for selection."); }

void RefuseUnselect() { throw std::logic_error("Attempted to unselect an entity that was not previously selected."); }

}  // namespace client::match
