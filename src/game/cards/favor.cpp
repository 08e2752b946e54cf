/*
 * Sweeps enemy pieces out of the clearings of one suit, one clearing after the other.
 * ResolveFavor() keeps the clearings still to do in the player's PendingFavorClearings attribute.
 * For each of them it calls sweep(), updates the ruler, shortens the list, saves and lets
 * abilities react. The list has to be shortened before that save, or a resumed match would sweep
 * the same clearing again.
 */
#include "game/cards/favor.h"

#include <algorithm>
#include <array>

#include "engine/actions/change_attribute.h"
#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/presentation.h"
#include "game/rules/remove_piece.h"
#include "game/rules/remove_pieces_util.h"

namespace game {
namespace {

constexpr std::array RemovalOrder = {PieceTypes::Token, PieceTypes::Warrior, PieceTypes::Building};

// A piece whose faction has no player counts as an enemy. The player's own pieces, those of a
// coalition partner and those without a valid faction don't.
bool isEnemyPiece(const Entity& piece, const KavonPlayerEntity& player) {
  const Factions faction = Faction(piece);
  if (faction == player.faction || faction == Factions::Invalid) return false;
  const KavonPlayerEntity* owner = player.match.GetPlayerForFaction(faction);
  return !owner || !owner->InCoalitionWith(player);
}

// One pass per type groups the result in the order of RemovalOrder: tokens, then warriors, then
// buildings. Pawns are left out because their type isn't in that array.
std::vector<Entity*> enemyPiecesIn(KavonBoardNode& clearing, const KavonPlayerEntity& player) {
  std::vector<Entity*> pieces;
  for (PieceTypes type : RemovalOrder) {
    for (Entity* piece : clearing.Descendents()) {
      if (PieceType(*piece) == type && isEnemyPiece(*piece, player)) pieces.push_back(piece);
    }
  }
  return pieces;
}

// Marks the owners of pawns in the clearing. A favor card removes no pawns. Instead, a pawn's owner damages three items
// once the favor is over.
Steps<ActionPtr> markWanderers(KavonPlayerEntity* player, KavonBoardNode* clearing) {
  for (Entity* pawn : std::vector(clearing->Children())) {
    if (PieceType(*pawn) != PieceTypes::Pawn || Faction(*pawn) == player->faction) continue;
    co_yield ChangeAttribute(*pawn->owningPlayer, KavonAttributes::DamageThreeItems, true);
  }
}

Steps<ActionPtr> sweep(KavonPlayerEntity* player, KavonBoardNode* clearing, bool show) {
  const SequenceHelper sequence(SequenceNames::Favor, player->match);
  co_yield sequence.Start();
  if (show) {
    co_yield MoveCameraTo(*clearing);
    co_yield PlayFXAt(FXNames::FavorClearing, *clearing);
  }
  // The list and the field hospital action are made while the pieces are still in the clearing,
  // but the action runs only after the removal.
  const std::vector<Entity*> pieces = enemyPiecesIn(*clearing, *player);
  const ActionPtr fieldHospital = RemovePiecesUtil::FieldHospitalAction(pieces, player->match, nullptr);
  co_yield Each(markWanderers(player, clearing));
  co_yield Each(RemovePieces(pieces, player, /*combatRemove=*/false, /*makeHostile=*/true, nullptr));
  co_yield fieldHospital;
  co_yield sequence.Stop();
}

ActionPtr reactions(KavonPlayerEntity& player, bool isResume) {
  return AbilityTriggerUtils::PostRemoveAbilityTriggers(player,
                                                        {.skipOstrelKeepFieldHospital = true, .isResume = isResume});
}

}  // namespace

Steps<ActionPtr> ResolveFavor(KavonPlayerEntity* player, Suits suit, bool isResume) {
  KavonMatch& match = player->match;
  // This is a copy, so the filter below doesn't remove nodes from the board itself.
  std::vector<KavonBoardNode*> clearings = match.playmat->board->nodes;
  std::erase_if(clearings, [&](const KavonBoardNode* node) { return Suit(*node) != suit; });

  co_yield reactions(*player, isResume);
  std::vector<EntityID> pending = player->GetAttributeValue(KavonAttributes::PendingFavorClearings, {});
  // Only a new favor fills the list. On a resume, an empty list means that no clearing is left,
  // and the loop below does nothing.
  if (!isResume && pending.empty()) {
    for (const KavonBoardNode* clearing : clearings) pending.push_back(clearing->entityID);
    co_yield ChangeAttribute(*player, KavonAttributes::PendingFavorClearings, pending);
  }
  ++player->playedFavorCards;
  player->SaveGame({});

  // On a resume, the first clearing is swept without the camera move and the effect; std::exchange
  // turns them on for the rest.
  bool show = !isResume;
  for (KavonBoardNode* clearing : AsEntities<KavonBoardNode>(pending, match)) {
    co_yield Each(sweep(player, clearing, std::exchange(show, true)));
    // Players may be asked questions during the reactions below, and need to see the new ruler by then.
    co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
    // With clearings 4, 7 and 9 pending, sweeping 4 leaves 7 and 9 in the save, and a match
    // resumed from it continues with those two.
    std::erase(pending, clearing->entityID);
    co_yield ChangeAttribute(*player, KavonAttributes::PendingFavorClearings, pending);
    if (pending.empty()) player->RemoveAttribute(KavonAttributes::PendingFavorClearings);
    player->SaveGame({});
    co_yield reactions(*player, /*isResume=*/false);
    // These reactions may have given another player enough points to win.
    if (match.WinnerExists() && match.Winner() != player->accountID) co_return;
    player->SaveGame({});
  }
}

}  // namespace game
