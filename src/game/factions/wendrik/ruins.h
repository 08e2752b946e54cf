#pragma once

#include <vector>

#include "game/game.h"

namespace engine {
class Entity;
}

// What there is to find for a wanderer, automated or not.
namespace game {

class IWendrikPlayerProperties;

// The ruin of a clearing, or none.
Entity* RuinIn(const Entity& clearing);
// The items in a ruin, and then those that a scenario has laid beside it. A torch there is what has scorched it.
std::vector<Entity*> ItemsToFind(const Entity& ruin);
// Nobody takes two items of one type from ruins.
bool MayTakeFromRuin(const IWendrikPlayerProperties& wanderer, const Entity& item);

}  // namespace game
