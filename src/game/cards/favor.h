#pragma once

#include "engine/actions/action.h"
#include "game/enums.h"

namespace game {

class KavonPlayerEntity;

// Removes all enemy pieces but pawns from the clearings of `suit`, as the effect of a favor card that was crafted. The
// match is saved after each clearing. A resumed match continues with the clearings in the player's
// PendingFavorClearings.
Steps<ActionPtr> ResolveFavor(KavonPlayerEntity* player, Suits suit, bool isResume);

}  // namespace game
