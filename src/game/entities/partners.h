#pragma once

#include "game/enums.h"

namespace game {

class KavonPlayerEntity;

// Returns whether this is a cooperative match in which no automated opponent has a piece on the map. In this case,
// computer players may attack their own team; see Spares(). The reason is that each member of the team has to reach the
// score to win. If the team fills the map, a member can only get more points by removing pieces of the others.
bool IsTeamAlone(const KavonPlayerEntity& player);

// Returns whether a computer that plays `player` avoids harming `other`. This is true if the two win together: in a
// coalition, or as members of a team. There is one exception for teams. If IsTeamAlone(), a player who still needs
// points to win may attack a member who already has enough. Returns false if both are the same player.
bool Spares(const KavonPlayerEntity& player, const KavonPlayerEntity& other);
// Like the function above, for the player of a faction. Returns false if nobody plays the faction.
bool Spares(const KavonPlayerEntity& player, Factions other);

}  // namespace game
