#pragma once

#include <vector>

#include "engine/actions/action.h"
#include "foundation/attributes/attribute.h"
#include "foundation/ids/typed_id.h"
#include "game/enums.h"

namespace engine {
class SequenceHelper;
}

// Helpers with which the rules of all factions handle pieces and cards.
namespace game {

class KavonBoardNode;
class KavonMatch;
class KavonPlayerEntity;

using Pieces = std::vector<Entity*>;

// Returns the first `count` pieces, or all of them if there are fewer.
Pieces FirstOf(const Pieces& pieces, int count);
// Moves the pieces one after the other, each to the end of `destination`.
ActionPtr MoveAll(Pieces pieces, Entity& destination);

// ---- Pieces on the board

// Returns the node where a piece on the board is.
KavonBoardNode& ClearingOf(const Entity& piece);
// Returns where the buildings of a type are, in the order of the board. A clearing with several of them is listed
// several times. This includes the buildings of all factions in the game of `player`.
std::vector<KavonBoardNode*> ClearingsWith(BuildingTypes type, KavonPlayerEntity& player);
// Returns the corners where the player may place its first pieces.
std::vector<KavonBoardNode*> OpenCorners(const KavonPlayerEntity& player);

// Makes a sequence show recruits as if they came out of buildings: the first warrior in the player's supply comes out
// of buildings[0], the second out of buildings[1], and so on. If an entry is nullptr, its warrior comes from the
// supply.
void ShowRecruitsFrom(const Pieces& buildings, const KavonPlayerEntity& player, SequenceHelper& sequence);

// ---- Undoing

// IDsOf() returns IDs that can be stored in an attribute, for example of an undo node. Noted() returns the entities
// whose IDs are stored in the attribute `key` of `node`.
std::vector<EntityID> IDsOf(const Pieces& pieces);
Entity* Noted(const Entity& node, const ValueKey<EntityID>& key);
Pieces Noted(const Entity& node, const ListKey<EntityID>& key);

// Moves `count` of the player's warriors from `clearing` back to the supply, to undo their placement. This doesn't
// count as a loss. The warriors that came last go first.
ActionPtr RecallWarriors(KavonPlayerEntity& player, const Entity& clearing, int count = 1);

}  // namespace game
