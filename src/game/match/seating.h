#pragma once

#include "game/game.h"

namespace game {

class KavonMatch;

// Seats the players of a new game: deals the factions that were left to chance, makes a seat for each, and decides who
// sits where. The first is the active one then.
void SeatPlayers(KavonMatch& match);

}  // namespace game
