#pragma once

#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/entities/entity.h"
#include "engine/match/context.h"

namespace engine {

// A condition on the entity that a context is aimed at: `pick->propertiesPhrases = {HasAttribute(Suit, Suits::Fox)}`.
using PropertiesPhrase = std::function<bool(const Context&)>;

// The attribute has that value; or none, where none is expected.
template <class V>
PropertiesPhrase HasAttribute(const AttributeDefinition<V>& attribute, std::type_identity_t<V> expectedValue) {
  return [&attribute, expectedValue = std::move(expectedValue)](const Context& context) {
    return context.Target().GetAttributeValue(attribute) == expectedValue;
  };
}

// Those for whom all conditions hold, in their order.
std::vector<Entity*> Matching(const std::vector<Entity*>& entities, const std::vector<PropertiesPhrase>& phrases,
                              const Context& context);

}  // namespace engine
