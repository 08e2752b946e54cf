#pragma once

#include "foundation/json/class_info.h"
#include "game/game.h"

namespace game {

// A slot of a faction's building or card track. The pieces that are still on the track cover its last slots.
struct TrackPositionInfo {
  int cost = 0;           // of taking the piece that covers the slot
  int victoryPoints = 0;  // while the slot is open, as is the next
  int drawRate = 0;       // further cards to draw

  RECORD(TrackPositionInfo);
};

}  // namespace game
