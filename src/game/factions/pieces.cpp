/*
 * Gives the factions shared ways to find pieces, move them and undo their placement. The lookups
 * return lists of pointers, while moves are returned as actions that the caller has to run. For
 * undoing, IDsOf() turns pieces into IDs that can be stored, Noted() turns stored IDs back into
 * entities, and RecallWarriors() sends recruits home.
 */
#include "game/factions/pieces.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/target_picker.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/records/playmat_records.h"

namespace game {

// `count` must not be negative. Asking for 5 of 3 pieces returns 3.
Pieces FirstOf(const Pieces& pieces, int count) {
  return {pieces.begin(), pieces.begin() + std::min<std::ptrdiff_t>(count, std::ssize(pieces))};
}

ActionPtr MoveAll(Pieces pieces, Entity& destination) {
  return Targeting(Make<Move>(destination, destination.match), std::move(pieces));
}

// ---- Pieces on the board

KavonBoardNode& ClearingOf(const Entity& piece) { return dynamic_cast<KavonBoardNode&>(*piece.Parent()); }

std::vector<KavonBoardNode*> ClearingsWith(BuildingTypes type, KavonPlayerEntity& player) {
  std::vector<KavonBoardNode*> clearings;
  for (const Entity* building : player.GetActiveBuildings(type)) clearings.push_back(&ClearingOf(*building));
  return clearings;
}

std::vector<KavonBoardNode*> OpenCorners(const KavonPlayerEntity& player) {
  std::vector<KavonBoardNode*> corners = player.match.playmat->board->NodesCanPlacePiece(player);
  std::erase_if(corners, [](const KavonBoardNode* node) { return !node->IsStartingLocation(); });
  return corners;
}

void ShowRecruitsFrom(const Pieces& buildings, const KavonPlayerEntity& player, SequenceHelper& sequence) {
  const Pieces& warriors = player.warriorArea->Children();
  OrderedMap<EntityID, EntityID> sources;
  // Stops at the shorter list. With 3 buildings and 2 warriors, the third building is ignored.
  for (std::size_t at = 0; at < std::min(buildings.size(), warriors.size()); ++at) {
    if (buildings[at]) sources[warriors[at]->entityID] = buildings[at]->entityID;
  }
  sequence.Has(KavonAttributes::AnimationSourceOverrides, std::move(sources));
}

// ---- Undoing

std::vector<EntityID> IDsOf(const Pieces& pieces) {
  std::vector<EntityID> ids;
  for (const Entity* piece : pieces) ids.push_back(piece->entityID);
  return ids;
}

Entity* Noted(const Entity& node, const ValueKey<EntityID>& key) {
  return FindEntity(node.match, node.GetAttributeValue(key));
}

// If the attribute isn't set, the result is an empty list.
Pieces Noted(const Entity& node, const ListKey<EntityID>& key) {
  return AsEntities(node.GetAttributeValue(key, {}), node.match);
}

ActionPtr RecallWarriors(KavonPlayerEntity& player, const Entity& clearing, int count) {
  // A copy, so that filtering and reversing it leaves the clearing itself unchanged.
  Pieces warriors = clearing.Children();
  std::erase_if(warriors, [&](const Entity* piece) {
    return PieceType(*piece) != PieceTypes::Warrior || Faction(*piece) != player.faction;
  });
  // Takes the last warriors first, so that each one returns to its old place in the supply. The order matters if the
  // faction crafts with its warriors, because some of them may be exhausted.
  std::ranges::reverse(warriors);
  // Position 0 is the front of the supply. If A and then B were recruited from there, B goes back
  // first and A before it, which restores the order A, B.
  return Targeting(Make<Move>(*player.warriorArea, player.match, 0), FirstOf(warriors, count));
}

}  // namespace game
