#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "engine/actions/entity_action.h"
#include "foundation/attributes/attributes.h"

namespace engine {

// Sets an attribute of an entity and tells the players; see ChangeAttribute().
template <class V>
class AttributeChange : public EntityAction {
 public:
  AttributeChange(Entity* entity, const AttributeDefinition<V>& attribute, V value, Match& match)
      : EntityAction(entity, match), attribute(attribute), value(std::move(value)) {}

 private:
  Steps<ActionPtr> execute() override {
    entity().SetAttribute(attribute, value);
    co_yield tellAttribute(attribute.Factory(value), isShared);
  }

  // What stands behind a pointer may change later, so the players get a copy.
  static constexpr bool isShared = requires(V value) { value.use_count(); };

  const AttributeDefinition<V>& attribute;
  V value;
};

// Gives an attribute of an entity a new value: `co_yield ChangeAttribute(player, RemainingActions, 3);`
template <class V>
ActionPtr ChangeAttribute(Entity& entity, const AttributeDefinition<V>& attribute, std::type_identity_t<V> value) {
  return Make<AttributeChange<V>>(&entity, attribute, std::move(value), entity.match);
}
template <Collection T>
ActionPtr ChangeAttribute(Entity& entity, const AttributeDefinition<std::shared_ptr<T>>& attribute,
                          std::type_identity_t<T> content) {
  return ChangeAttribute(entity, attribute, std::make_shared<T>(std::move(content)));
}
// The same for the target of the context that the action gets.
template <class V>
ActionPtr ChangeAttribute(const AttributeDefinition<V>& attribute, std::type_identity_t<V> value, Match& match) {
  return Make<AttributeChange<V>>(nullptr, attribute, std::move(value), match);
}

}  // namespace engine
