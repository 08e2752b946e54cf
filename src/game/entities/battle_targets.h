#pragma once

#include <vector>

#include "game/entities/kavon_player_entity.h"

namespace game {

// Returns the factions that `attacker` isn't allowed to attack in the current lesson. A lesson forbids an attack with a
// text such as "CannotAttack_3", where 3 is the number of the faction.
std::vector<Factions> SparedFactions(const KavonPlayerEntity& attacker);

// Returns one piece of each faction at the node, except for the excluded factions: its first warrior, or its first
// piece if it has no warriors. The factions are in the order of their first pieces.
std::vector<Entity*> OnePieceOfEachFaction(const Entity& node, const std::vector<Factions>& excluded);

}  // namespace game
