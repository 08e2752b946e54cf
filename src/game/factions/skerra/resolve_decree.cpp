/*
 * Turns one daylight answer of the player into its effects on the match. The answer is sorted into
 * a card ability, a recurring ability or a decree play, and `resolve` carries out the last kind
 * according to `column`. Recruiting and building record an undo entry that names the card, while a
 * battle clears the undo stack. A decree card that has been used is marked as exhausted, and a
 * play that doesn't fit the column is counted as a bad selection. A shortage of warriors is
 * reported through `enterTurmoil`, which has its final value only after the action has run.
 */
#include "game/factions/skerra/resolve_decree.h"

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/entities/ability.h"
#include "engine/pickers/target_picker.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "game/attributes.h"
#include "game/battle/battle.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/factions/pieces.h"
#include "game/rules/move_pieces.h"
#include "game/rules/presentation.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"
#include "game/turn/ability_loops.h"
#include "runtime/log.h"

namespace game {
namespace {

// How many invalid answers a computer player may give in one column of the decree. After one more, turmoil follows.
// Otherwise the player might go on like this forever.
constexpr int mostBadSelections = 100;

}  // namespace

Steps<ActionPtr> SkerraDynastiesResolveDaylightAction::execute() {
  const EntityIDTargetResponses answer = context->GetTarget<EntityIDTargetResponses>();
  TargetResponseQueue responses(answer.targetResponses);
  Entity* chosen = FindEntity(match, answer.entityID);

  // If `chosen` is null, it fails this test and the dynamic_cast below as well, so the answer ends
  // in the last branch as a bad selection.
  if (chosen && (chosen->Parent() == player.persistentArea || chosen->Parent() == player.hand)) {
    const AbilityTypes type =
        chosen->Parent() == player.hand ? AbilityTypes::DaylightHandActivated : AbilityTypes::DaylightActivated;
    co_yield Targeting(Make<RunAbilityWithType>(type, responses, match), *chosen);
    // Both ability branches save by themselves. The decree branch doesn't, because `resolve`
    // decides whether a save is right.
    player.SaveGame({.clearDisplayActions = true});
  } else if (dynamic_cast<AbilityDefinition*>(chosen)) {
    co_yield Make<ReccuringAbilitySelection>(match);
    player.SaveGame({.clearDisplayActions = true});
  } else {
    // In a decree play, the answer's own entity is the target, such as a clearing, and the decree
    // card is the first entry of the queued list. A missing or empty list leaves `card` null,
    // which makes the answer invalid.
    const auto cards = responses.Dequeue<EntityListTargetResponse>();
    Entity* card = cards && !cards->entityList.empty() ? FindEntity(match, cards->entityList.front()) : nullptr;
    co_yield Each((chosen && card) ? resolve(card, chosen) : recordBadSelection());
  }
}

Steps<ActionPtr> SkerraDynastiesResolveDaylightAction::resolve(Entity* card, Entity* play) {
  // Records which card is being resolved, in case the match is resumed in the middle of a battle.
  co_yield ChangeAttribute(player, KavonAttributes::ChosenCardForExhausting, card->entityID);

  // Null if the target isn't a clearing. Recruit and Build then fall through to the bad selection
  // at the end, whereas Move and Battle pass the entity on as it is.
  auto* clearing = dynamic_cast<KavonBoardNode*>(play);
  bool isUsed = true;
  if (column == DecreeTypes::Recruit && clearing) {
    co_yield Each(recruit(card, clearing));
  } else if (column == DecreeTypes::Move) {
    const auto move = Make<MovePieces>(*play, match);
    move->returnLogInfo = true;
    co_yield move;
    // A move that didn't succeed leaves the card unexhausted and isn't counted as a bad selection.
    isUsed = move->succeeded;
    if (isUsed) {
      co_yield Each(recordMove(card, move));
    }
  } else if (column == DecreeTypes::Battle) {
    co_yield Targeting(Make<Battle>(match, /*payBattleCost=*/false, /*reportLog=*/true), *play);
    co_yield ClearUndoStack(match);
  } else if (column == DecreeTypes::Build && clearing && clearing->GetRulingFaction() == player.faction) {
    co_yield Each(build(card, clearing));
  } else {
    co_yield Each(recordBadSelection());
    co_return;
  }

  co_yield ChangeAttribute(player, KavonAttributes::ChosenCardForExhausting, EntityID());
  if (isUsed) co_yield ChangeAttribute(*card, KavonAttributes::StatusList, std::vector{Statuses::Exhausted});
  // If the turmoil comes next, the game isn't saved here. `enterTurmoil` isn't part of the saved state, so a match that
  // is resumed from here would continue without the turmoil.
  if (!enterTurmoil) player.SaveGame({.clearDisplayActions = true});
}

Steps<ActionPtr> SkerraDynastiesResolveDaylightAction::recruit(Entity* card, KavonBoardNode* clearing) {
  const int wanted = player.GetNumberToRecruit();
  Entity* roost = RoostIn(*clearing);
  co_yield MoveCameraTo(*clearing);
  int placed = 0;
  // The front of the supply is read anew in each round, because the move takes that warrior away.
  // With 2 wanted and 1 in the supply, the loop ends with `placed` at 1, and `enterTurmoil`
  // becomes true.
  for (; placed < wanted && !player.warriorArea->Children().empty(); ++placed) {
    Entity& warrior = *player.warriorArea->Children().front();
    SequenceHelper sequence("Recruit", match);
    ShowRecruitsFrom(Pieces(wanted, roost), player, sequence);
    co_yield sequence.Start();
    if (roost) co_yield PlayFXAt("Recruit", *roost);
    co_yield Make<Move>(warrior, *clearing, match);
    co_yield sequence.Stop();
  }
  enterTurmoil = placed < wanted;

  // Made after the loop because it needs the final count. ChosenTargets holds the clearing once
  // for each warrior placed: two warriors give its ID twice, and none gives an empty list.
  const auto [undo, add] = match.CreateNewUndoEntry(player);
  co_yield add;
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::SkerraRecruitUndo);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, card->entityID);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, std::vector(placed, clearing->entityID));

  KavonGameLog line(wanted < 2 ? "Log.Recruit.single" : "Log.BattleRecruit.Placed");
  line.WithFaction(player).WithSuit(*clearing).WithZoom(*clearing);
  if (wanted > 1) line.WithAmt(placed);
  co_yield AddGameLog(line, match, &undo);
  co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
}

Steps<ActionPtr> SkerraDynastiesResolveDaylightAction::recordMove(Entity* card, std::shared_ptr<MovePieces> move) {
  co_yield move->NoteStep();
  // Tested only after NoteStep has run. Without a step there is nothing to tag with the card, but
  // the move is still reported.
  if (move->step) {
    co_yield move->step->ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::SkerraMoveUndo);
    co_yield move->step->ChangeAttribute(KavonAttributes::ChosenEntity, card->entityID);
  }
  co_yield move->Report();
}

Steps<ActionPtr> SkerraDynastiesResolveDaylightAction::build(Entity* card, KavonBoardNode* clearing) {
  const auto [undo, add] = match.CreateNewUndoEntry(player);
  co_yield add;
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::SkerraBuildUndo);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenAbility, card->entityID);

  // Has to be read before the roost moves, since the effect at the end is played only if the
  // number has risen: from 1 to 2 it plays, from 1 to 1 it doesn't.
  const int drawsBefore = player.AdditionalDraws();
  Entity& roost = *player.roosts->Children().at(0);
  co_yield MoveCameraTo(*clearing, {.suppressForPlayer = &player});
  co_yield Make<Move>(roost, *clearing, match);
  co_yield FireEvent("BuildRoost", match);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, roost.entityID);

  KavonGameLog line("Log.Build");
  line.WithFaction(player).WithSuit(*clearing).WithBuildingName(roost).WithZoom(*clearing);
  co_yield AddGameLog(line, match, &undo);
  if (player.AdditionalDraws() > drawsBefore) co_yield PlayFXAt("IncreaseCardDraw", player);
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, match);
}

// Called when the player has given an invalid answer. Counts these answers: see mostBadSelections. No card is marked as
// exhausted, so the player is asked again.
Steps<ActionPtr> SkerraDynastiesResolveDaylightAction::recordBadSelection() {
  const int times = player.GetAttributeValue(CoreAttributes::BadSelections, 0) + 1;
  co_yield ChangeAttribute(player, CoreAttributes::BadSelections, times);
  // With a limit of 100, the 101st invalid answer is the first to pass this test. Answers by
  // persons are counted too, but don't lead to turmoil. This path sets the attribute and the turn
  // location itself and leaves `enterTurmoil` alone.
  if (times > mostBadSelections && player.IsAI()) {
    LogError("Bad selection reached in SkerraDynastiesResolveDaylightAction too many times!");
    co_yield ChangeAttribute(player, KavonAttributes::InTurmoil, true);
    co_yield player.SetCurrentTurnLocation(SkerraCheckpoints::Turmoil);
  }
}

}  // namespace game
