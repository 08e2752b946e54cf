#pragma once

#include "foundation/json/class_info.h"
#include "game/game.h"

namespace game {

// A slot of a track for a faction's buildings or tokens. The pieces that are still on the track cover its last slots.
struct TrackPositionInfo {
  int cost = 0;  // the price of taking the piece from the slot
  int victoryPoints = 0;
  int drawRate = 0;  // how many more cards the player draws once the slot is open

  RECORD(TrackPositionInfo);
};

}  // namespace game
