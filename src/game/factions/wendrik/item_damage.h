#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/game.h"

// What happens to the items of a wanderer, automated or not, when it takes hits.
namespace game {

class IWendrikPlayerProperties;
class KavonPlayerEntity;

// Moves an exhausted or damaged item from its track to the satchel. If the satchel holds a usable item that belongs on
// this track, that item takes the free place. Does nothing if `item` is in the satchel already.
Steps<ActionPtr> LeaveTrack(IWendrikPlayerProperties* player, Entity* item);

// Damages the items one after the other, and shows each of them to the players.
Steps<ActionPtr> DamageItems(IWendrikPlayerProperties* player, std::vector<Entity*> items);
// Adds an entry to the game log that lists the damaged items.
ActionPtr LogDamagedItems(KavonPlayerEntity& player, const std::vector<Entity*>& items);

// Implements KavonPlayerEntity::DamageThreeItems(). Deals the wanderer three hits, unless `source` is the wanderer
// itself or wins together with it, or somebody has won already.
//
// The player's attribute DamageThreeItems tells a resumed match that the hits are still due. This function always
// clears it.
Steps<ActionPtr> TakeThreeHits(IWendrikPlayerProperties* wanderer, KavonPlayerEntity* source, bool isRevolt);
// Calls DamageThreeItems() for the owner of each pawn among `pieces`. First marks the hits as due for all of these
// players, so that none are forgotten if the match is left in between.
Steps<ActionPtr> ThreeHitsForWendriks(std::vector<Entity*> pieces, KavonPlayerEntity* source, bool isRevolt);

}  // namespace game
