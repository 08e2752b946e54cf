#pragma once

#include <memory>

#include "engine/actions/action.h"
#include "engine/entities/entity.h"

namespace foundation {
class IAttribute;
}

namespace engine {

// A step that changes one entity: the one that it was made for, or else the target of its context.
class EntityAction : public Action {
 protected:
  EntityAction(Entity* entity, Match& match) : Action(match), madeFor(entity) {}

  Entity& entity() const { return madeFor ? *madeFor : context->Target(); }

 private:
  Entity* madeFor;
};

}  // namespace engine
