#pragma once

#include <string>

#include "engine/entities/entity.h"

namespace engine {

// A named place for other entities. One that belongs to a player stands beneath that player.
class Pile : public Entity {
 public:
  Pile(Match& match, std::string name, PlayerEntity* owningPlayer = nullptr);
  using Entity::Entity;
};

}  // namespace engine
