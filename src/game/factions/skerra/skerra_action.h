#pragma once

#include "game/factions/seat_action.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/turn/checkpoints.h"

namespace game {

// The turn locations of the faction, between those that all have.
namespace SkerraCheckpoints {

inline constexpr int DecreeAdditions = 20;
inline constexpr int RestoreRoosts = 30;
inline constexpr int DecreeActivations = 320;
inline constexpr int Turmoil = 330;
inline constexpr int TurmoilLeaderSelect = 331;
inline constexpr int TurnOver = 620;

}  // namespace SkerraCheckpoints

using SkerraAction = SeatAction<SkerraDynastiesPlayer>;

}  // namespace game
