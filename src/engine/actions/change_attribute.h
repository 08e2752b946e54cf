#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "engine/actions/entity_action.h"
#include "foundation/attributes/attributes.h"

namespace engine {

// Sets an attribute of an entity and tells the players; see ChangeAttribute().
class AttributeChange : public EntityAction {
 protected:
  using EntityAction::EntityAction;

 private:
  Steps<ActionPtr> execute() override;

  // Makes the change, and answers what the players are told of it.
  virtual std::shared_ptr<IAttribute> change(Entity& entity) = 0;
  // What stands behind a pointer may change later, so the players get a copy.
  virtual bool isShared() const = 0;
};

template <class V>
class AttributeChangeTo final : public AttributeChange {
 public:
  AttributeChangeTo(Entity* entity, const AttributeDefinition<V>& attribute, V value, Match& match)
      : AttributeChange(entity, match), attribute(attribute), value(std::move(value)) {}

 private:
  std::shared_ptr<IAttribute> change(Entity& entity) override {
    entity.SetAttribute(attribute, value);
    return attribute.Factory(value);
  }
  bool isShared() const override {
    return requires { value.use_count(); };
  }

  const AttributeDefinition<V>& attribute;
  V value;
};

// Gives an attribute of an entity a new value: `co_yield ChangeAttribute(player, RemainingActions, 3);`
template <class V>
ActionPtr ChangeAttribute(Entity& entity, const AttributeDefinition<V>& attribute, std::type_identity_t<V> value) {
  return Make<AttributeChangeTo<V>>(&entity, attribute, std::move(value), entity.match);
}
template <Collection T>
ActionPtr ChangeAttribute(Entity& entity, const AttributeDefinition<std::shared_ptr<T>>& attribute,
                          std::type_identity_t<T> content) {
  return ChangeAttribute(entity, attribute, std::make_shared<T>(std::move(content)));
}
// The same for the target of the context that the action gets.
template <class V>
ActionPtr ChangeAttribute(const AttributeDefinition<V>& attribute, std::type_identity_t<V> value, Match& match) {
  return Make<AttributeChangeTo<V>>(nullptr, attribute, std::move(value), match);
}

}  // namespace engine
