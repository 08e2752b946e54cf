#pragma once

#include "game/factions/seat_action.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/turn/checkpoints.h"

namespace game {

// The steps of a turn have ascending numbers. These are the steps that only this faction has. The steps that all
// factions have are in checkpoints.h.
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
