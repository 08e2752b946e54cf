/*
 * Carries out a targeting answer: each action reads the player's choice from `context` and turns
 * it into Move actions, or does nothing if the choice doesn't fit. Placing a single piece can also
 * undo the latest step, and during the set-up it creates an undo node of its own for two factions.
 * Moving a list of pieces creates no node, but writes the list to the latest one. Results such as
 * `returnClearing` and `chosenTarget` can be read once the action has run.
 */
#include "game/rules/place_pieces.h"

#include "engine/actions/entity_actions.h"
#include "engine/entities/player_entity.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "foundation/messages/selection_answers.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"

namespace game {

Steps<ActionPtr> PlacePieceAtTarget::execute() {
  if (auto* undo = context->TargetAs<UndoAbility>()) {
    co_yield RunUndoAbility(*undo, *context);
    co_return;
  }
  returnClearing = context->TargetAs<KavonBoardNode>();
  if (!returnClearing) co_return;
  co_yield Make<Move>(piece, *returnClearing, match);

  const bool isSetup = match.playmat->GetAttributeValue(KavonAttributes::Phase) == Phases::Setup;
  // The faction alone decides here, not the piece type: during the set-up, a piece of OstrelBryx
  // is handled as a building. For other factions, and in later phases, `returnUndoNode` stays
  // null.
  const bool isBuilding = Faction(piece) == Factions::OstrelBryx;
  if (!isSetup || !(isBuilding || Faction(piece) == Factions::EbblingCompany)) co_return;

  // The piece must have an owner from here on, because the pointer is dereferenced and the cast to
  // a reference throws for another class of player.
  const auto [undo, add] = match.CreateNewUndoEntry(dynamic_cast<KavonPlayerEntity&>(*piece.owningPlayer));
  returnUndoNode = &undo;
  co_yield add;
  // Records what the function that undoes this step needs. For the industrial faction, this is the building. For the
  // trading faction, it is the clearing from which the warrior is taken back.
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, isBuilding ? piece.entityID : returnClearing->entityID);
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID,
                                isBuilding ? ActionUndoIDs::SetupBuildingUndo : ActionUndoIDs::EbblingSetupWarriors);
  // During the set-up, the step that the match has reached is stored on the playmat, not on the player.
  co_yield undo.ChangeAttribute(KavonAttributes::PlayerTurnLocation,
                                match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation));
  if (isBuilding) {
    co_yield AddGameLog(KavonGameLog("Log.SetupBuilding.Choice")
                            .WithFaction(piece)
                            .WithPiece(piece)
                            .WithSuit(*returnClearing)
                            .WithZoom(*returnClearing),
                        match, &undo);
  }
}

Steps<ActionPtr> PlaceSelectedPieceAtTarget::execute() {
  chosenTarget = context->target ? context->GetTargetEntity(match) : nullptr;
  if (chosenTarget) co_yield Make<Move>(*chosenTarget, destination, match);
}

Steps<ActionPtr> PlaceAllSelectedPiecesAtTarget::execute() {
  const auto* answer = context->TargetAs<EntityIDTargetResponses>();
  // Only the first response is read, so the emptiness check has to come before front().
  if (!answer || !match.entities.contains(answer->entityID) || answer->targetResponses.empty()) co_return;
  const auto list = std::dynamic_pointer_cast<EntityListTargetResponse>(answer->targetResponses.front());
  if (!list || list->entityList.empty()) co_return;

  const std::vector<Entity*> chosen = AsEntities(list->entityList, match);
  // Without an undo node the pieces still move, but the choice isn't recorded.
  if (UndoNode* undo = GetLatestUndoNode(match)) {
    co_yield undo->ChangeAttribute(KavonAttributes::ChosenTargets, list->entityList);
  }
  for (Entity* entity : chosen) co_yield Make<Move>(*entity, destination, match);
}

}  // namespace game
