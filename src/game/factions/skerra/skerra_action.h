#pragma once

#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/match/kavon_action.h"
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

// A rule that only the faction of the decree follows.
class SkerraAction : public KavonAction {
 public:
  explicit SkerraAction(SkerraDynastiesPlayer& player) : KavonAction(player.match), player(player) {}

 protected:
  SkerraDynastiesPlayer& player;
};

}  // namespace game
