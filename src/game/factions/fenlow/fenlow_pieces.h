#pragma once

#include "game/factions/pieces.h"

namespace game {
class FenlowAlliancePlayer;
}

// Helpers for the rules of the insurgents, in addition to those for all factions.
namespace game::fenlow {

// More effects to play at a player, in addition to FXNames: `PlayFXAt(FX::IncreaseOfficer, player)`.
namespace FX {
inline constexpr const char* IncreaseCardDraw = "IncreaseCardDraw";
inline constexpr const char* IncreaseWarrior = "IncreaseWarrior";
inline constexpr const char* IncreaseOfficer = "IncreaseOfficer";
inline constexpr const char* DecreaseOfficer = "DecreaseOfficer";
}  // namespace FX

// Returns the insurgents' seat in the match of `entity`. There must be one.
FenlowAlliancePlayer& InsurgentsOf(const Entity& entity);

// Return the first sympathy token or base of the insurgents in the clearing, or nullptr if there is none.
Entity* SympathyIn(const Entity& clearing);
Entity* BaseIn(const Entity& clearing);

}  // namespace game::fenlow
