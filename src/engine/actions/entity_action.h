#pragma once

#include <memory>

#include "engine/actions/action.h"
#include "engine/entities/entity.h"

namespace foundation {
class IAttribute;
}

namespace engine {

// An action that changes one entity: the one that was passed to the constructor or, if that is null, the target of the
// action's context.
class EntityAction : public Action {
 protected:
  EntityAction(Entity* entity, Match& match) : Action(match), madeFor(entity) {}

  Entity& entity() const { return madeFor ? *madeFor : context->Target(); }

 private:
  Entity* madeFor;
};

}  // namespace engine
