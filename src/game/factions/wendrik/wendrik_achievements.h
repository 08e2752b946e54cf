#pragma once

#include "game/game.h"

// Names of the events that count toward the achievements of single characters.
namespace game::WendrikAchievements {

inline constexpr const char* ScorchedEarth = "firebrand_scorch";
inline constexpr const char* WardenEnlisted = "warden_enlisted";

}  // namespace game::WendrikAchievements
