/*
 * Collects the pieces on the board's nodes that match a condition. The public methods differ only
 * in the condition that they pass to piecesOnBoard.
 */
#include <algorithm>

#include "game/board/kavon_board.h"
#include "game/entities/kavon_player_entity.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/kavon_match.h"

// Functions that find pieces on the board.
namespace game {
namespace {

// Only direct children of a node are tested, so a piece inside another piece isn't found. The
// result follows the order of the nodes, then of their children.
template <class Condition>
std::vector<Entity*> piecesOnBoard(const KavonMatch& match, Condition condition) {
  std::vector<Entity*> pieces;
  for (const KavonBoardNode* node : match.playmat->board->nodes) {
    std::ranges::copy_if(node->Children(), std::back_inserter(pieces), condition);
  }
  return pieces;
}

}  // namespace

// The owner isn't tested, so buildings of other factions are returned too. GetActiveTokens does
// the same for tokens, while GetActivePieces also compares the faction.
std::vector<Entity*> KavonPlayerEntity::GetActiveBuildings(BuildingTypes type) {
  return piecesOnBoard(match, [&](const Entity* piece) { return BuildingType(*piece) == type; });
}

std::vector<Entity*> KavonPlayerEntity::GetActiveTokens(TokenTypes type) {
  return piecesOnBoard(match, [&](const Entity* piece) { return TokenType(*piece) == type; });
}

std::vector<Entity*> KavonPlayerEntity::GetActivePieces(PieceTypes type, Factions owner) {
  return piecesOnBoard(match,
                       [&](const Entity* piece) { return PieceType(*piece) == type && Faction(*piece) == owner; });
}

}  // namespace game
