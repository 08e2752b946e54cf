#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "foundation/attributes/attribute.h"
#include "foundation/ids/typed_id.h"
#include "game/game.h"

namespace game {
class FenlowAlliancePlayer;
}

// What the rules of the insurgents do again and again with their pieces and cards.
namespace game::fenlow {

using Pieces = std::vector<Entity*>;

// Effects at the player, beside those of all factions.
namespace FX {
inline constexpr const char* IncreaseCardDraw = "IncreaseCardDraw";
inline constexpr const char* IncreaseWarrior = "IncreaseWarrior";
inline constexpr const char* IncreaseOfficer = "IncreaseOfficer";
inline constexpr const char* DecreaseOfficer = "DecreaseOfficer";
}  // namespace FX

// The seat in the match of that entity. There must be one.
FenlowAlliancePlayer& InsurgentsOf(const Entity& entity);

// As many as there are, when there are fewer.
Pieces FirstOf(const Pieces& pieces, int count);
// The first such piece of the insurgents there, or none.
Entity* SympathyIn(const Entity& clearing);
Entity* BaseIn(const Entity& clearing);
Entity* WarriorIn(const Entity& clearing);
// One after the other, each to the end.
ActionPtr MoveAll(Pieces pieces, Entity& destination);

// How an undo node keeps entities, and gives them back.
std::vector<EntityID> IDsOf(const Pieces& pieces);
Entity* Noted(const Entity& node, const ValueKey<EntityID>& key);
Pieces Noted(const Entity& node, const ListKey<EntityID>& key);

}  // namespace game::fenlow
