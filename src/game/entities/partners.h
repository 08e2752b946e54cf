#pragma once

#include "game/enums.h"

namespace game {

class KavonPlayerEntity;

// In a cooperative match: whether no automated opponent has a piece on the map. Each of a team needs its own points,
// and once the team fills the map, there are none to be had but from each other.
bool IsTeamAlone(const KavonPlayerEntity& player);

// Whether a computer on the player's seat does the other no harm, as the two win together: in coalition, or in one
// team. Of a team that is alone, whoever has enough points isn't spared by those who lack some. Nobody spares
// themselves.
bool Spares(const KavonPlayerEntity& player, const KavonPlayerEntity& other);
// The same with whoever plays that faction, if anybody does.
bool Spares(const KavonPlayerEntity& player, Factions other);

}  // namespace game
