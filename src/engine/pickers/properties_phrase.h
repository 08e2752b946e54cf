#pragma once

#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/entities/entity.h"
#include "engine/match/context.h"

namespace engine {

// A condition on the target entity of a context: `pick->propertiesPhrases = {HasAttribute(Suit, Suits::Fox)}`.
using PropertiesPhrase = std::function<bool(const Context&)>;

// Returns a condition that holds if the attribute has this value. If the value is empty, the attribute must be absent.
template <class V>
PropertiesPhrase HasAttribute(const AttributeDefinition<V>& attribute, std::type_identity_t<V> expectedValue) {
  return [&attribute, expectedValue = std::move(expectedValue)](const Context& context) {
    return context.Target().GetAttributeValue(attribute) == expectedValue;
  };
}

// Returns the entities for which all conditions hold, in the same order.
std::vector<Entity*> Matching(const std::vector<Entity*>& entities, const std::vector<PropertiesPhrase>& phrases,
                              const Context& context);

}  // namespace engine
