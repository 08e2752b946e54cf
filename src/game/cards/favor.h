#pragma once

#include "engine/actions/action.h"
#include "game/enums.h"

namespace game {

class KavonPlayerEntity;

// What a crafted favour does: it removes all enemy pieces from the clearings of its suit. The match is saved after each
// clearing; one that is resumed goes on with the player's PendingFavorClearings.
Steps<ActionPtr> ResolveFavor(KavonPlayerEntity* player, Suits suit, bool isResume);

}  // namespace game
