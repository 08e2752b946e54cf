#include "game/factions/skerra/skerra_undo.h"

#include "engine/actions/entity_actions.h"
#include "engine/pickers/target_picker.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/cards/exhaust.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/skerra_dynasties_player.h"
#include "game/rules/move_pieces.h"
#include "game/rules/undo_actions.h"

// The turn location and the log are back already when these run. A card that is refreshed opens its column again.
namespace game {
namespace {

SkerraDynastiesPlayer& playerOf(const UndoNode& node) {
  return *dynamic_cast<KavonMatch&>(node.match).GetPlayerOfType<SkerraDynastiesPlayer>();
}

// Warriors are all alike, so the first ones go, whichever came.
ActionPtr recallWarriors(SkerraDynastiesPlayer& player, const Entity& clearing, std::size_t count) {
  std::vector<Entity*> warriors;
  for (Entity* piece : clearing.Children()) {
    const bool isOwn = PieceType(*piece) == PieceTypes::Warrior && Faction(*piece) == player.faction;
    if (isOwn && warriors.size() < count) warriors.push_back(piece);
  }
  return Targeting(Make<Move>(*player.warriorArea, player.match), std::move(warriors));
}

ActionPtr refreshCard(const EntityID& id, KavonMatch& match) {
  Entity* card = FindEntity(match, id);
  if (!card) return Make<NoopAction>(match);
  return Make<Unexhaust>(*card);
}

Steps<ActionPtr> undoRecruit(UndoNode* node) {
  SkerraDynastiesPlayer& player = playerOf(*node);
  for (const Entity* clearing : AsEntities(node->GetAttributeValue(KavonAttributes::ChosenTargets, {}), player.match)) {
    co_yield recallWarriors(player, *clearing, 1);
  }
  co_yield refreshCard(node->GetAttributeValue(KavonAttributes::ChosenEntity), player.match);
  co_yield Make<AssignNodeRulingFactions>(player.match);
}

Steps<ActionPtr> undoMove(UndoNode* node) {
  const auto move = node->GetAttributeValue(KavonAttributes::MoveInformation);
  if (!move) co_return;
  SkerraDynastiesPlayer& player = playerOf(*node);
  KavonMatch& match = player.match;
  KavonBoardNode& destination = *move->GetDestination(match);
  co_yield Make<MoveXPiecesToTarget>(move->numberToMove, destination, *move->GetNode(match), match, /*isUndo=*/true);
  co_yield Make<AssignNodeRulingFactions>(match);
  co_yield refreshCard(node->GetAttributeValue(KavonAttributes::ChosenEntity), match);

  const int presents = node->GetAttributeValue(KavonAttributes::DeliveryChallengePresents, 0);
  if (presents < 1) co_return;
  for (Entity* released : AsEntities(node->GetAttributeValue(KavonAttributes::ChosenTargets, {}), match)) {
    co_yield Make<Move>(*released, *player.warriorArea, match);
  }
  co_yield ChangeAttribute(destination, KavonAttributes::DeliveryChallengePresents, presents);
}

// Who rules doesn't change: the faction ruled there before it built.
Steps<ActionPtr> undoBuild(UndoNode* node) {
  SkerraDynastiesPlayer& player = playerOf(*node);
  KavonMatch& match = player.match;
  co_yield Make<Move>(*FindEntity(match, node->GetAttributeValue(KavonAttributes::ChosenEntity)), *player.roosts,
                      match);
  co_yield refreshCard(node->GetAttributeValue(KavonAttributes::ChosenAbility), match);
}

Steps<ActionPtr> undoRestoreRoost(UndoNode* node) {
  SkerraDynastiesPlayer& player = playerOf(*node);
  KavonMatch& match = player.match;
  const std::vector<Entity*> roosts =
      AsEntities(node->GetAttributeValue(KavonAttributes::PossibleAvailableSelections, {}), match);
  auto* clearing = roosts.empty() ? nullptr : dynamic_cast<KavonBoardNode*>(roosts.front()->Parent());
  co_yield Targeting(Make<Move>(*player.roosts, match), roosts);
  if (!clearing) co_return;
  co_yield recallWarriors(player, *clearing, node->GetAttributeValue(KavonAttributes::ChosenTargets, {}).size());
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
}

// The cards stay in their columns; the player may take them back from there.
Steps<ActionPtr> returnToDecree(UndoNode* node) {
  SkerraDynastiesPlayer& player = playerOf(*node);
  co_yield ChangeAttribute(player, KavonAttributes::DecreesAssignedThisTurn,
                           node->GetAttributeValue(KavonAttributes::DecreesAssignedThisTurn, {}));
  co_yield ChangeAttribute(player, KavonAttributes::RemainingActions,
                           node->GetAttributeValue(KavonAttributes::RemainingActions, 0));
  co_yield ChangeAttribute(*player.match.playmat, KavonAttributes::SelectionPhase, 1);
  co_yield ChangeAttribute(player, KavonAttributes::ConfirmedDecreeSelection, false);
}

}  // namespace

void RegisterSkerraUndoHandlers() {
  KavonUndoActions::Add(ActionUndoIDs::SkerraRecruitUndo, undoRecruit);
  KavonUndoActions::Add(ActionUndoIDs::SkerraMoveUndo, undoMove);
  KavonUndoActions::Add(ActionUndoIDs::SkerraBuildUndo, undoBuild);
  KavonUndoActions::Add(ActionUndoIDs::SkerraRestoreRoost, undoRestoreRoost);
  KavonUndoActions::Add(ActionUndoIDs::SkerraReturnToDecreeAssignment, returnToDecree);
}

}  // namespace game
