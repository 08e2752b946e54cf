/*
 * Finds the pieces that the current player can move, the nodes they can reach, and the hints shown
 * on those nodes. Origins and destinations both start from GetConnectedNeighborsFrom, so a bought
 * Riverboats service widens both in the same way. GetNodeToMoveFromWarriors selects the origins,
 * and GetNodesToMoveTo then tests each neighbor of one origin.
 */
#include <algorithm>

#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_player_entity.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"
#include "game/records/hint_strength.h"
#include "game/records/hints.h"
#include "game/rules/move_pieces.h"
#include "game/setup/match_init_data.h"

// The functions of KavonPlayerEntity that determine where a player's pieces may move.
namespace game {
namespace {

bool needsNoRule(const KavonMatch& match) { return match.matchInitData->scenarioRules.freeMoves; }

}  // namespace

std::vector<KavonBoardNode*> KavonPlayerEntity::GetConnectedNeighborsFrom(KavonBoardNode& sourceClearing) {
  // This is a copy, so the river neighbors added below don't become lasting neighbors of the node.
  std::vector<KavonBoardNode*> connected = sourceClearing.Neighbors();
  if (!std::ranges::count(BoughtEbblingServices(*this), EbblingService::Riverboats)) return connected;
  for (KavonBoardNode* node : sourceClearing.RiverNeighbors()) {
    // In some scenarios the river is also a path, so the node may already be in the list.
    if (!std::ranges::count(connected, node)) connected.push_back(node);
  }
  return connected;
}

// Forests are passed over, so a forest next to the node never makes this true.
bool KavonPlayerEntity::RulingMoveNeighborExists(KavonBoardNode& node, Factions ruler) {
  return std::ranges::any_of(GetConnectedNeighborsFrom(node), [&](KavonBoardNode* neighbor) {
    return !neighbor->IsForest() && neighbor->GetRulingFaction() == ruler;
  });
}

std::vector<Entity*> KavonPlayerEntity::GetNodeToMoveFromWarriors() {
  const Factions mover = match.CurrentPlayer()->faction;
  // Pawns move like warriors here, whereas WarriorCount ignores them.
  const auto canMove = [&](const Entity* piece) {
    const PieceTypes type = PieceType(*piece);
    return Faction(*piece) == mover && (type == PieceTypes::Warrior || type == PieceTypes::Pawn);
  };
  const auto canLeave = [&](KavonBoardNode& node) {
    // A ruled neighboring clearing is enough to leave, whoever rules the origin. Testing it first
    // saves the checks below.
    if (RulingMoveNeighborExists(node, mover)) return true;
    const std::vector<KavonBoardNode*> neighbors = GetConnectedNeighborsFrom(node);
    const auto isOpen = [&](KavonBoardNode* neighbor) { return !RequireRuleToMove(node, *neighbor); };
    // Any one of these conditions is enough: no neighbors at all, a neighbor that can be entered
    // without rule, rule of the origin, or a scenario with free moves. For example, from a node
    // ruled by someone else, one open neighbor among three lets the pieces leave.
    return neighbors.empty() || std::ranges::any_of(neighbors, isOpen) || node.GetRulingFaction() == mover ||
           needsNoRule(match);
  };

  std::vector<Entity*> movable;
  for (KavonBoardNode* node : match.playmat->board->nodes) {
    // Looking for movable pieces first avoids the costlier neighbor checks on nodes where the
    // mover has none. If the node passes, all its movable pieces are listed, not just one.
    if (std::ranges::none_of(node->Children(), canMove) || !canLeave(*node)) continue;
    std::ranges::copy_if(node->Children(), std::back_inserter(movable), canMove);
  }
  return movable;
}

std::vector<EntityID> KavonPlayerEntity::GetNodesToMoveTo(KavonBoardNode& originEntity, int /*bonusBoots*/) {
  std::vector<EntityID> destinations;
  for (KavonBoardNode* neighbor : GetConnectedNeighborsFrom(originEntity)) {
    // Passing the origin test doesn't make every neighbor a legal target, so each one is checked
    // against this origin. The result may be empty.
    if (MovePiecesUtil::IsValidNeighborToMoveTo(*neighbor, *this, originEntity)) {
      destinations.push_back(neighbor->entityID);
    }
  }
  return destinations;
}

ReadOnlyAttributes KavonPlayerEntity::GetMoveTargetHighlight(KavonBoardNode& node, int /*bonusBoots*/) {
  MutableAttributes highlight;
  // A node without sympathy gets an empty set of attributes.
  if (node.HasSympathy()) highlight.SetAttribute(KavonAttributes::WillCauseOutrage, true);
  return highlight;
}

OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>> KavonPlayerEntity::GetMoveTargetHighlights(
    const std::vector<KavonBoardNode*>& nodes, int bonusBoots) {
  return KavonHintUtils::HintValuesFor(nodes,
                                       [&](KavonBoardNode& node) { return GetMoveTargetHighlight(node, bonusBoots); });
}

HintTargetMap KavonPlayerEntity::GetMoveTargetHighlightsOld(const std::vector<KavonBoardNode*>& nodes,
                                                            int /*bonusBoots*/) {
  HintTargetMap highlights;
  for (const KavonBoardNode* node : nodes) {
    // Nodes are grouped by the hint strength of their suit, so two Fox clearings with sympathy
    // share one entry, in the order of the given list. Nodes without sympathy are left out.
    if (node->HasSympathy()) highlights[KavonHintStrength::FromSuit(Suit(*node))].push_back(node->entityID);
  }
  return highlights;
}

std::vector<KavonBoardNode*> KavonPlayerEntity::GetAreasWithWarriors() {
  std::vector<KavonBoardNode*> areas;
  std::ranges::copy_if(match.playmat->board->nodes, std::back_inserter(areas),
                       [&](const KavonBoardNode* node) { return WarriorCount(*node) > 0; });
  return areas;
}

// Only the seat's own warriors count. Hired EbblingCompany warriors are left out, unlike in
// BattleWarriorCount, so a node that holds only those isn't among GetAreasWithWarriors.
int KavonPlayerEntity::WarriorCount(const Entity& node) const {
  return static_cast<int>(std::ranges::count_if(node.Children(), [&](const Entity* piece) {
    return Faction(*piece) == faction && PieceType(*piece) == PieceTypes::Warrior;
  }));
}

}  // namespace game
