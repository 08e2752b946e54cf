#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonPlayerEntity;

// Hits remove warriors first. If the remaining hits aren't enough for all buildings and tokens, this value determines
// which of them are removed.
enum class Casualties {
  InOrder,  // the ones that came to the clearing first
  // With the following values, the warriors are removed in a separate step, and the game is saved at the end. With the
  // two "Chosen" values, the owner of the pieces chooses, unless the attacker claims the choice. Nobody is asked if all
  // pieces are of the same kind.
  ChosenByWeight,  // a sturdy building of an automated opponent takes two hits, any other piece one
  ChosenByCount,   // one piece for each hit
  TokensFirst,     // first the tokens, then the buildings; nobody is asked
};

// Implements GetDamageActions() for a faction with warriors: removes the pieces that the player loses to the hits.
// Warriors go first, alternating with mercenaries, and then the faction's other pieces in the clearing. `source`
// belongs to the player who deals the hits. Does nothing if there are no hits.
Steps<ActionPtr> TakeHits(KavonPlayerEntity* player, int hits, Entity* source, Entity* clearing, Casualties casualties);

}  // namespace game
