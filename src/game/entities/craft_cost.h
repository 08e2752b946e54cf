#pragma once

#include <optional>
#include <vector>

#include "game/enums.h"

namespace engine {
class Entity;
}

namespace game {

// The crafting pieces that a card uses up, out of those that are at hand; none, when these don't suffice. Each suit of
// the cost takes the first piece in a clearing of that suit, and then each bird the first one that is left.
std::optional<std::vector<Entity*>> PiecesToCraftWith(std::vector<Suits> cost, std::vector<Entity*> pieces);

}  // namespace game
