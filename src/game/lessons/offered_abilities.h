#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "foundation/ids/typed_id.h"
#include "game/game.h"

namespace game {

class KavonPlayerEntity;

// Adds `abilities` to the list of abilities that the player may be offered. Before the first call, there is no such
// list, and the player may be offered all abilities.
ActionPtr AddOverwriteAbility(KavonPlayerEntity& player, std::vector<AbilityID> abilities);

}  // namespace game
