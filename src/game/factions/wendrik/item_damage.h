#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "game/game.h"

// What happens to the items of a wanderer, automated or not, when it takes hits.
namespace game {

class IWendrikPlayerProperties;
class KavonPlayerEntity;

// An item that is no longer fresh leaves its track for the satchel, and a fresh one of the satchel takes its place.
// Nothing happens to an item that is in the satchel.
Steps<ActionPtr> LeaveTrack(IWendrikPlayerProperties* player, Entity* item);

// Damages one after the other, and shows each.
Steps<ActionPtr> DamageItems(IWendrikPlayerProperties* player, std::vector<Entity*> items);
// The line of the game log that tells of it.
ActionPtr LogDamagedItems(KavonPlayerEntity& player, const std::vector<Entity*>& items);

// What KavonPlayerEntity::DamageThreeItems does: three hits, unless the wanderer itself or whom it has joined is the
// source. Either way the player's DamageThreeItems is cleared, by which a resumed match knows that they are due.
Steps<ActionPtr> TakeThreeHits(IWendrikPlayerProperties* wanderer, KavonPlayerEntity* source, bool isRevolt);
// The same for the owner of each pawn among these pieces. It is due for all of them before the first one chooses.
Steps<ActionPtr> ThreeHitsForWendriks(std::vector<Entity*> pieces, KavonPlayerEntity* source, bool isRevolt);

}  // namespace game
