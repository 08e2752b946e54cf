#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonPlayerEntity;

// Which buildings and tokens fall when hits are left over after the warriors, but not enough for all of them.
enum class Casualties {
  InOrder,  // those that came to the clearing first
  // The others remove the warriors first, as a step of its own, and save the game at the end. Where the pieces differ,
  // their owner chooses, unless whoever hits claims the choice.
  ChosenByWeight,  // asked for as many hits as each piece takes: the sturdy buildings of an automated opponent take two
  ChosenByCount,   // asked for one piece a hit
  TokensFirst,     // nobody is asked
};

// What GetDamageActions() is for a faction with warriors: they take the hits first, in turn with hired ones, and then
// its other pieces in the clearing. `source` belongs to whoever deals the hits. Without hits nothing is yielded.
Steps<ActionPtr> TakeHits(KavonPlayerEntity* player, int hits, Entity* source, Entity* clearing, Casualties casualties);

}  // namespace game
