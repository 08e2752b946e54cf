#pragma once

#include "game/game.h"

namespace game {

class KavonMatch;

// Seats the players of a new game: deals the factions that were left to chance, creates the players, and decides their
// order. The first player then becomes the active one.
void SeatPlayers(KavonMatch& match);

}  // namespace game
