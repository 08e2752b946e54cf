#pragma once

#include "game/factions/pieces.h"

namespace game {
class FenlowAlliancePlayer;
}

// What the rules of the insurgents share beside what those of all factions do.
namespace game::fenlow {

// Effects at the player, beside those of all factions.
namespace FX {
inline constexpr const char* IncreaseCardDraw = "IncreaseCardDraw";
inline constexpr const char* IncreaseWarrior = "IncreaseWarrior";
inline constexpr const char* IncreaseOfficer = "IncreaseOfficer";
inline constexpr const char* DecreaseOfficer = "DecreaseOfficer";
}  // namespace FX

// The seat in the match of that entity. There must be one.
FenlowAlliancePlayer& InsurgentsOf(const Entity& entity);

// The first such piece of the insurgents there, or none.
Entity* SympathyIn(const Entity& clearing);
Entity* BaseIn(const Entity& clearing);

}  // namespace game::fenlow
