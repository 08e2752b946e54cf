#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "foundation/ids/typed_id.h"
#include "game/game.h"

namespace game {

class KavonPlayerEntity;

// From the first of these on, the player is offered only the abilities that they have named. The list only grows.
ActionPtr AddOverwriteAbility(KavonPlayerEntity& player, std::vector<AbilityID> abilities);

}  // namespace game
