#pragma once

#include <vector>

#include "game/entities/kavon_player_entity.h"

namespace game {

// The factions that a lesson forbids to attack: it disables "CannotAttack_" and the number of the faction.
std::vector<Factions> SparedFactions(const KavonPlayerEntity& attacker);

// The piece that stands for each faction in a node, but for those that are excluded: its first warrior, or its first
// piece when it has none. The factions are in the order in which they came there.
std::vector<Entity*> OnePieceOfEachFaction(const Entity& node, const std::vector<Factions>& excluded);

}  // namespace game
