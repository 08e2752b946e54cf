#pragma once

#include "game/game.h"

// The events by which the achievements of single characters advance.
namespace game::WendrikAchievements {

inline constexpr const char* ScorchedEarth = "firebrand_scorch";
inline constexpr const char* WardenEnlisted = "warden_enlisted";

}  // namespace game::WendrikAchievements
