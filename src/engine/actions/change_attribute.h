#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "engine/actions/entity_action.h"
#include "foundation/attributes/attributes.h"

namespace engine {

// Sets an attribute of an entity and announces the change to the players. Made by ChangeAttribute().
class AttributeChange : public EntityAction {
 protected:
  using EntityAction::EntityAction;

 private:
  Steps<ActionPtr> execute() override;

  // Sets the attribute, and returns a copy of it for the message to the players.
  virtual std::shared_ptr<IAttribute> change(Entity& entity) = 0;
  // Returns whether the value is a shared pointer. The object behind it may change later, so the message needs a copy
  // of that object.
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
// Like `ChangeAttribute(entity, attribute, value)`, but changes the attribute of the entity that is the target of the
// action's context.
template <class V>
ActionPtr ChangeAttribute(const AttributeDefinition<V>& attribute, std::type_identity_t<V> value, Match& match) {
  return Make<AttributeChangeTo<V>>(nullptr, attribute, std::move(value), match);
}

}  // namespace engine
