#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "foundation/attributes/attribute.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"

namespace engine {
class SequenceHelper;
}

// What the rules of all factions do again and again with their pieces and cards.
namespace game {

class KavonBoardNode;
class KavonMatch;
class KavonPlayerEntity;

using Pieces = std::vector<Entity*>;

// As many as there are, when there are fewer.
Pieces FirstOf(const Pieces& pieces, int count);
// One after the other, each to the end.
ActionPtr MoveAll(Pieces pieces, Entity& destination);

// ---- On the board

// Where a piece on the board stands.
KavonBoardNode& ClearingOf(const Entity& piece);
// Where the player's buildings of a type stand, in the order of the board: a clearing once for each.
std::vector<KavonBoardNode*> ClearingsWith(BuildingTypes type, KavonPlayerEntity& player);
// The corners where the player may place its first pieces.
std::vector<KavonBoardNode*> OpenCorners(const KavonPlayerEntity& player);

// Has a sequence show the next warriors of the supply coming out of these buildings, one out of each. Where none
// stands in the list, that warrior comes from the supply.
void ShowRecruitsFrom(const Pieces& buildings, const KavonPlayerEntity& player, SequenceHelper& sequence);

// ---- Taking back

// How an undo node keeps entities, and gives them back.
std::vector<EntityID> IDsOf(const Pieces& pieces);
Entity* Noted(const Entity& node, const ValueKey<EntityID>& key);
Pieces Noted(const Entity& node, const ListKey<EntityID>& key);

// So many of the player's warriors there go back to the supply, which is no loss. They are all alike, so the first ones
// go, whichever came.
ActionPtr RecallWarriors(KavonPlayerEntity& player, const Entity& clearing, int count = 1);

}  // namespace game
