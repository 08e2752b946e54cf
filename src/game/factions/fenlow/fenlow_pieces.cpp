/*
 * Finds the insurgents' seat through an entity's match, and their pieces by scanning a clearing's
 * direct children.
 */
#include "game/factions/fenlow/fenlow_pieces.h"

#include <algorithm>

#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/match/kavon_match.h"

namespace game::fenlow {
namespace {

Entity* firstIn(const Entity& clearing, PieceTypes type) {
  const auto found = std::ranges::find_if(clearing.Children(), [&](const Entity* piece) {
    // The faction must match too, because other factions can have tokens and buildings in the same
    // clearing.
    return PieceType(*piece) == type && Faction(*piece) == Factions::FenlowAlliance;
  });
  return found == clearing.Children().end() ? nullptr : *found;
}

}  // namespace

FenlowAlliancePlayer& InsurgentsOf(const Entity& entity) {
  return *dynamic_cast<KavonMatch&>(entity.match).GetPlayerOfType<FenlowAlliancePlayer>();
}

// Type and faction alone decide, so any insurgent token counts as sympathy.
Entity* SympathyIn(const Entity& clearing) { return firstIn(clearing, PieceTypes::Token); }
Entity* BaseIn(const Entity& clearing) { return firstIn(clearing, PieceTypes::Building); }

}  // namespace game::fenlow
