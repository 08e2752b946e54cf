/*
 * Supplies the defaults of an ability: it asks for no targets, and its identifier goes into its
 * serialized attributes.
 */
#include "engine/entities/ability.h"

#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/selection_targets.h"

namespace engine {

std::vector<std::shared_ptr<TargetInformation>> AbilityDefinition::Targets(Context&) { return {}; }

std::shared_ptr<MutableAttributes> AbilityDefinition::SerializeAttributes() const {
  // Starts from the base class's attributes, so the identifier is an addition.
  auto attributes = Entity::SerializeAttributes();
  attributes->SetAttribute(CoreAttributes::AbilityIDAttribute, GetAbilityID());
  return attributes;
}

std::string AbilityDefinition::ToString() const { return name + " [" + entityID.ToString() + "]"; }

}  // namespace engine
