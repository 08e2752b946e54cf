#pragma once

#include <vector>

#include "game/game.h"

namespace engine {
class Entity;
}

// Ruins, and the items that a wanderer, automated or not, may find in them.
namespace game {

class IWendrikPlayerProperties;

// Returns the ruin in a clearing, or null.
Entity* RuinIn(const Entity& clearing);
// Returns the items in a ruin, then those that a scenario has put next to it in the clearing. Leaves out a torch in the
// clearing, because that torch has scorched the clearing and can't be taken.
std::vector<Entity*> ItemsToFind(const Entity& ruin);
// Returns whether the wanderer may take this item from a ruin. Nobody may take two items of the same type from ruins.
bool MayTakeFromRuin(const IWendrikPlayerProperties& wanderer, const Entity& item);

}  // namespace game
