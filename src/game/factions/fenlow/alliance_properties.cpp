/*
 * Sets up the pieces of a player with sympathy and answers rule questions about them. The
 * functions reach the player through self() and ask the interface for what differs between the two
 * kinds of player, such as supporters and costs. They keep no state of their own and read the
 * board afresh on each call.
 */
#include "game/factions/fenlow/alliance_properties.h"

#include <algorithm>

#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/equipment.h"
#include "game/factions/take_hits.h"
#include "game/match/kavon_match.h"
#include "game/rules/rule_numbers.h"

namespace game::IAlliancePlayerPropertiesUtils {
namespace {

constexpr int warriorCount = 10;
constexpr int sympathyCount = 10;

bool hasSympathy(const KavonBoardNode* node) { return node->HasSympathy(); }

}  // namespace

void CommonAllianceInitialize(IAlliancePlayerProperties& alliance) {
  KavonPlayerEntity& player = alliance.self();
  player.SetAttribute(KavonAttributes::RemainingActions, 0);
  CreateWarriors(player, warriorCount, *player.warriorArea);
  for (Suits suit : {Suits::Rabbit, Suits::Fox, Suits::Mouse}) {
    CreateBuilding(player, BuildingTypes::Base, EntityNames::Base, *player.buildingsArea)
        .SetAttribute(KavonAttributes::Suit, suit);
  }
  for (int made = 0; made < sympathyCount; ++made) {
    CreateToken(player, TokenTypes::Sympathy, EntityNames::Sympathy, *player.tokensArea);
  }
  CreateFactionAbilities(player);
}

// The cause matters only for warriors. For a piece of another type than these three, the result is
// the place where it already is, so it must have a parent.
Entity& GetRemoveDestination(IAlliancePlayerProperties& alliance, Entity& piece, KavonPlayerEntity& causePlayer) {
  KavonPlayerEntity& player = alliance.self();
  switch (PieceType(piece)) {
    case PieceTypes::Warrior:
      return player.GetWarriorRemoveDestination(causePlayer);
    case PieceTypes::Building:
      return *player.buildingsArea;
    case PieceTypes::Token:
      return *player.tokensArea;
    default:
      return *piece.Parent();
  }
}

// Building types other than the base give nullptr, so a caller has to test the result.
KavonPlayArea* SupplyForBuildingType(IAlliancePlayerProperties& alliance, BuildingTypes type) {
  return type == BuildingTypes::Base ? alliance.self().buildingsArea : nullptr;
}

Steps<ActionPtr> GetDamageActions(IAlliancePlayerProperties* alliance, int damageAmt, Entity* source,
                                  Entity* nodeWhereBattleWas, bool interactive) {
  return TakeHits(&alliance->self(), damageAmt, source, nodeWhereBattleWas,
                  interactive ? Casualties::ChosenByCount : Casualties::TokensFirst);
}

std::vector<KavonBoardNode*> GetAvailableNodesForSympathy(IAlliancePlayerProperties& alliance,
                                                          bool requireNextToSympathy) {
  KavonPlayerEntity& player = alliance.self();
  const KavonBoard& board = *player.match.playmat->board;
  // While no node has sympathy, the neighbor rule would exclude the whole board, and the first
  // token could never be placed.
  const bool needsNeighbor = requireNextToSympathy && std::ranges::any_of(board.nodes, hasSympathy);

  std::vector<KavonBoardNode*> clearings = board.NodesCanPlacePiece(player);
  std::erase_if(clearings, [&](KavonBoardNode* node) {
    if (!node->IsClearing() || node->HasSympathy() || node->HasKeep()) return true;
    if (needsNeighbor && std::ranges::none_of(player.GetConnectedNeighborsFrom(*node), hasSympathy)) return true;
    // Two supporters against a cost of 3 exclude the clearing. With an empty list of supporters, a
    // clearing stays only if it costs nothing.
    return std::ssize(alliance.SupportersFor(Suit(*node))) < alliance.CostOfSpreadingSympathy(*node);
  });
  return clearings;
}

// Counts each other faction separately and stops at the first one that reaches the limit. With a
// limit of three, two warriors each from two factions give false, and three from one faction give
// true. The player's own warriors are passed over before the counter goes up.
bool IsUnderMartialLaw(IAlliancePlayerProperties& alliance, const Entity& node) {
  OrderedMap<Factions, int> warriors;
  return std::ranges::any_of(node.Children(), [&](const Entity* piece) {
    return PieceType(*piece) == PieceTypes::Warrior && Faction(*piece) != alliance.self().faction &&
           ++warriors[Faction(*piece)] >= WarriorsForMartialLaw;
  });
}

}  // namespace game::IAlliancePlayerPropertiesUtils
