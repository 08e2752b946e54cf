#pragma once

#include <string>

#include "engine/entities/entity.h"

namespace engine {

// A named place for other entities. A pile that belongs to a player is a child of that player.
class Pile : public Entity {
 public:
  Pile(Match& match, std::string name, PlayerEntity* owningPlayer = nullptr);
  using Entity::Entity;
};

}  // namespace engine
