#pragma once

#include <optional>
#include <vector>

#include "game/enums.h"

namespace engine {
class Entity;
}

namespace game {

// Returns those of `pieces` that are used up by crafting a card of this cost, or nullopt if they don't suffice. First,
// each suit of the cost uses the first piece in a clearing of that suit. Then each Suits::Bird in the cost uses the
// first piece that is left, whatever its clearing.
std::optional<std::vector<Entity*>> PiecesToCraftWith(std::vector<Suits> cost, std::vector<Entity*> pieces);

}  // namespace game
