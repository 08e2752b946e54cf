#include "game/factions/wendrik/wendrik_turn.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/pickers/entity_pickers.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_ability.h"
#include "game/attributes.h"
#include "game/battle/interrupt_cards.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/cards/exhaust.h"
#include "game/content/ability_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_care.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/pickers/game_pickers.h"
#include "game/rules/ability_triggers.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/move_pieces.h"
#include "game/rules/place_pieces.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"
#include "game/setup/faction_utils.h"
#include "game/turn/ability_loops.h"
#include "game/turn/reconnect.h"

namespace game {
namespace {

// A slip, the pawn's move in birdsong, costs this many boots less than a normal move. A normal move costs one boot, or
// two into a hostile clearing, so a slip is always free.
constexpr int bootsOfASlip = 2;

// In the wanderer's lesson, hints about slips and repairs only appear from these turns on. In earlier turns, the lesson
// itself explains them.
constexpr int lessonWarnsOfSlipFrom = 16;
constexpr int lessonHintsAtRepairFrom = 10;

bool mayHintFrom(int turnOfLesson, const KavonMatch& match) {
  return !match.IsTutorial() || match.playmat->OnTurn() >= turnOfLesson;
}

KavonGameLog itemsLine(std::string_view key, const KavonPlayerEntity& player, const Pieces& items) {
  return KavonGameLog(key).WithFaction(player).WithObject("[items]", LogBuilder::GetItems(items));
}

}  // namespace

// ---- Birdsong

Steps<ActionPtr> WendrikBirdsongAction::execute() {
  while (true) {
    if (isAt(WendrikCheckpoints::Refresh)) {
      co_yield Each(refresh());
    } else if (isAt(WendrikCheckpoints::Slip)) {
      co_yield Each(offerSlip());
    } else if (isAt(WendrikCheckpoints::Activations)) {
      co_yield Each(activate());
    } else {
      co_return;
    }
  }
}

Steps<ActionPtr> WendrikBirdsongAction::refresh() {
  if (player.GetAttributeValue(KavonAttributes::EndDaylight, false)) {
    co_yield ChangeAttribute(player, KavonAttributes::EndDaylight, false);
  }
  const Pieces exhausted = player.GetRefreshOptions();
  const bool mustChoose = player.GetRefreshAmount() < std::ssize(exhausted);
  Pieces chosen = exhausted;
  if (mustChoose) {
    match.playmat->undo->AddUndoToSelection(chosen, &player);
    const auto pick = Make<SelectedFrom>(chosen, match);
    pick->Ask(player, WendrikPrompts::Refresh);
    pick->kind = "RefreshChoice";
    pick->max = player.GetRefreshAmount();
    pick->autoForceOuter = true;
    co_yield pick;
    chosen = pick->targets;
    if (std::ranges::count(chosen, match.playmat->undo)) {
      co_yield RunUndoAbility(*match.playmat->undo, Context(player));
      player.SaveGame({.clearDisplayActions = true});
      co_return;
    }
  }

  // If there was nothing to choose, refreshing the items isn't a step of its own, and is undone together with the
  // previous step.
  UndoNode* step = GetLatestUndoNode(match);
  UndoNode* record = nullptr;
  if (mustChoose) {
    const auto [undo, add] = match.CreateNewUndoEntry(player);
    step = record = &undo;
    co_yield add;
  } else if (step && !chosen.empty()) {
    record = &Create<UndoNode>(match, &player);
    co_yield record->Add(step);
  }
  if (record) {
    co_yield record->ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::WendrikBirdsongRefresh);
    co_yield record->ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(exhausted));
  }

  for (Entity* item : chosen) co_yield Each(Refresh(&player, item));
  if (!chosen.empty()) co_yield AddGameLog(itemsLine("Log.Refresh", player, chosen), match, step);
  co_yield FireEvent("PostRefreshItems", match);
  co_yield player.TransitionCurrentTurnLocation(WendrikCheckpoints::Refresh, WendrikCheckpoints::Slip, mustChoose);
}

// Exhausts all items again that were exhausted before the refresh. `node` lists them, including those that weren't
// refreshed.
Steps<ActionPtr> WendrikBirdsongUndoRefresh(UndoNode* node) {
  WendrikPlayer& player = WandererOf(*node);
  for (Entity* item : Noted(*node, KavonAttributes::ChosenTargets)) {
    if (!IsExhausted(*item)) co_yield Make<Exhaust>(*item);
    if (item->Parent() != player.satchel) co_yield Make<Move>(*item, *player.satchel, player.match);
  }
}

Steps<ActionPtr> WendrikBirdsongAction::offerSlip() {
  const bool isBattered = 4 * player.GetAllDamagedItems().size() > 3 * player.AllItems().size();
  if (isBattered && mayHintFrom(lessonWarnsOfSlipFrom, match)) {
    co_yield FirstTimeHint(FirstTimeHints::WendrikSlipWarning, player);
  }
  if (std::ranges::count_if(match.players, FactionUtils::IsWanderer, &KavonPlayerEntity::faction) == 2) {
    co_yield FirstTimeHint(FirstTimeHints::TwoWendrikInformation, player);
  }

  Pieces choices;
  if (KavonBoardNode* here = player.CurrentBoardNode()) {
    std::ranges::copy_if(player.GetConnectedNeighborsFrom(*here), std::back_inserter(choices),
                         &KavonBoardNode::CanMoveInto);
  }
  match.playmat->undo->AddUndoToSelection(choices, &player);
  const auto pick = Make<SelectedFrom>(choices, match);
  pick->Ask(player, Prompts::WendrikSlip);
  pick->kind = "BasicEntityList";
  pick->forced = false;
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, PhaseButtonTypes::Skip}});
  co_yield pick;

  Entity* chosen = pick->succeeded ? pick->targets.front() : nullptr;
  if (chosen == match.playmat->undo) {
    co_yield RunUndoAbility(*match.playmat->undo, Context(player));
    player.SaveGame({.clearDisplayActions = true});
    co_return;
  }
  if (auto* destination = dynamic_cast<KavonBoardNode*>(chosen)) {
    co_yield Each(slipTo(destination));
  }
  if (!isAt(WendrikCheckpoints::Slip)) co_return;
  co_yield KavonUndoActions::CreateReturnToPassedSelectionNode(player);
  co_yield player.SetCurrentTurnLocation(WendrikCheckpoints::Activations);
}

Steps<ActionPtr> WendrikBirdsongAction::slipTo(KavonBoardNode* destination) {
  const auto move = Make<MovePieces>(*player.CurrentBoardNode(), match);
  move->preselectedDestination = destination;
  move->bonusBoots = bootsOfASlip;
  move->returnLogInfo = true;
  co_yield move;
  if (!move->succeeded) co_return;

  co_yield move->NoteStep();
  if (move->step) {
    co_yield move->step->ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::WendrikBirdsongSlip);
  }
  KavonGameLog line(destination->IsClearing() ? "Log.Slip.Clearing" : "Log.Slip.Forest");
  if (destination->IsClearing()) line.WithSuit(*destination);
  // This replaces the first entry of the move. If warriors of an ally came along, a second one says so.
  move->returnedGameLogs.front() = line.WithFaction(player).WithZoom(*destination);
  co_yield move->Report();

  co_yield FireEvent("PostSlip", match);
  co_yield player.TransitionCurrentTurnLocation(WendrikCheckpoints::Slip, WendrikCheckpoints::Activations, true);
  // The move has no undo node if warriors of an ally came along and caused outrage. Outrage is a penalty that has to be
  // settled now, so the move can't be undone.
  if (!move->step) co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
}

Steps<ActionPtr> WendrikBirdsongAction::activate() {
  co_yield Make<BirdsongActivations>(player);
  co_yield player.TransitionCurrentTurnLocation(WendrikCheckpoints::Activations, Checkpoints::BirdsongDone);
}

// ---- Daylight

Steps<ActionPtr> WendrikDaylightAction::execute() {
  if (isAt(Checkpoints::Daylight)) {
    co_yield FireEvent("AfterActionsSet", match);
    if (player.CanCraftExceptForItem()) co_yield FirstTimeHint(FirstTimeHints::NoItemToCraft, player);
    co_yield Each(ReconnectablePhaseUtils::ReconnectActions(&player));
    co_yield Each(act());
    co_yield player.TransitionCurrentTurnLocation(Checkpoints::Daylight, WendrikCheckpoints::DaylightWrapUp);
  }
  if (isAt(WendrikCheckpoints::DaylightWrapUp)) {
    co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
    co_yield player.TransitionCurrentTurnLocation(WendrikCheckpoints::DaylightWrapUp, Checkpoints::DaylightDone);
  }
}

AbilityList WendrikDaylightAction::offered() const {
  return DaylightAbilitiesWith(player.GetChoiceAbilities(*context), player, *context);
}

// Returns whether the player has no items to discard and no card to use in the evening.
bool WendrikDaylightAction::nothingFollows() const {
  return player.GetItemsForDiscard() == 0 &&
         !Make<ChooseInterruptCards>(player, CardTrait::EveningStart, ChooseInterruptCards::Options{})->HasCards();
}

// Offers abilities as long as there is anything to choose, even if that is only to undo a step.
Steps<ActionPtr> WendrikDaylightAction::act() {
  while (isAt(Checkpoints::Daylight) && !player.GetAttributeValue(KavonAttributes::EndDaylight, false)) {
    co_yield Each(ReconnectablePhaseUtils::ReconnectDamageThreeActions(&player));
    const AbilityList abilities = offered();
    if (abilities.empty()) co_return;
    if (std::ranges::count(abilities, abilities::WendrikRepairAbility, &AbilityDefinition::GetAbilityID) &&
        mayHintFrom(lessonHintsAtRepairFrom, match)) {
      co_yield FirstTimeHint(FirstTimeHints::WendrikRepairBrokenItem, player);
    }

    const bool passingEndsTurn = !HasMoreThanUndo(abilities) && nothingFollows();
    const auto pick = OfferAbilities(abilities, player, passingEndsTurn ? Prompts::EndTurn : Prompts::WendrikDaylight);
    pick->kind = "WendrikDaylight";
    pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::MoveToEvening);
    pick->Has(KavonAttributes::CanActivateDominance, true);
    if (passingEndsTurn) pick->Has(KavonAttributes::ThisWillEndTurnIfPassed, true);
    using enum AbilityChoice::Pass;
    const auto choice = Make<AbilityChoice>(player, pick, passingEndsTurn ? IsFinal : IsAStepAmongOthers);
    co_yield choice;
    if (choice->passed) co_return;

    co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player, {.saveGame = true});
    if (player.GetAttributeValue(KavonAttributes::FirePostQuest, false)) {
      co_yield ChangeAttribute(player, KavonAttributes::FirePostQuest, false);
      co_yield FireEvent("PostQuest", match);
      player.SaveGame({});
    }
  }
}

// ---- Evening

Steps<ActionPtr> WendrikEveningAction::execute() {
  // If the latest step was made in the evening, such as playing a card, this is the last chance to undo it: the player
  // draws cards next, which makes all steps final. Steps of daylight aren't offered here, because the player could undo
  // them until daylight ended.
  const UndoNode* latest = GetLatestUndoNode(match);
  if (isAt(Checkpoints::Evening) && latest && latest->GetAttributeValue(KavonAttributes::Phase) == Phases::Evening &&
      !match.playmat->GetAttributeValue(KavonAttributes::HasDrawnForReconnect, false)) {
    co_yield Each(offerUndo());
  }
  if (isAt(Checkpoints::Evening)) {
    co_yield Each(rest());
    co_yield DrawThenDiscard(player, 1 + player.AdditionalDraws());
    co_yield ClearUndoStack(match);
    co_yield player.TransitionCurrentTurnLocation(Checkpoints::Evening, WendrikCheckpoints::Capacity);
  }
  if (isAt(WendrikCheckpoints::Capacity)) {
    const bool isOverloaded = player.GetItemsForDiscard() > 0;
    if (isOverloaded) {
      co_yield Each(discardItems());
    }
    co_yield player.TransitionCurrentTurnLocation(WendrikCheckpoints::Capacity, WendrikCheckpoints::Confirmation,
                                                  isOverloaded);
  }
  if (isAt(WendrikCheckpoints::Confirmation)) {
    co_yield Each(offerUndo());
  }
  if (isAt(WendrikCheckpoints::Confirmation)) {
    co_yield Each(forgetAid());
    co_yield player.SetCurrentTurnLocation(WendrikCheckpoints::TurnDone);
  }
}

Steps<ActionPtr> WendrikEveningAction::offerUndo() {
  const int location = player.CurrentTurnLocation();
  const auto pick = ConfirmEndOfTurn(player);
  if (!pick) co_return;
  pick->kind = "BasicEntityList";
  co_yield pick;
  if (!isAt(location)) player.SaveGame({.clearDisplayActions = true});
}

Steps<ActionPtr> WendrikEveningAction::rest() {
  const Pieces damaged = player.GetAllDamagedItems();
  if (damaged.empty() || !ClearingOf(*player.Wendrik()).IsForest()) co_return;
  for (Entity* item : damaged) co_yield Each(Repair(&player, item, {.andUnexhaust = true, .logEntry = false}));
  co_yield AddGameLog(KavonGameLog("Log.Evenings.Rest").WithFaction(player), match);
}

Steps<ActionPtr> WendrikEveningAction::discardItems() {
  const auto [undo, add] = match.CreateNewUndoEntry(player);
  co_yield add;
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::WendrikItemDiscard);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, player.entityID);

  if (!player.IsAI()) {
    co_yield match.playmat->SetNonPromptText("nonPrompt.removeItems", {"[X]", player.GetItemsForDiscard()});
  }
  const auto pick = Make<SelectTargetsFrom>(player.GetSelectedItemsForDiscard(), match);
  pick->Ask(player, WendrikPrompts::DiscardItems);
  pick->ignoreFirst = true;
  co_yield Targeting(Make<PlaceAllSelectedPiecesAtTarget>(*match.playmat->box, match), pick);

  const Pieces discarded = Noted(undo, KavonAttributes::ChosenTargets);
  for (const Entity* item : discarded) co_yield player.GetHUDItemVFXAction(*item, "Discard");
  co_yield AddGameLog(itemsLine("Log.Satchel.Discard", player, discarded), match, &undo);
}

Steps<ActionPtr> UndoDiscardItems(UndoNode* node) {
  co_yield MoveAll(Noted(*node, KavonAttributes::ChosenTargets), *WandererOf(*node).satchel);
}

// Resets how often the player has aided each faction, because only aid within a single turn improves a relationship.
Steps<ActionPtr> WendrikEveningAction::forgetAid() {
  for (Entity* marker : Pieces(player.tokensArea->Children())) {
    if (marker->GetAttributeValue(KavonAttributes::AidGivenThisTurn, 0) > 0) {
      co_yield ChangeAttribute(*marker, KavonAttributes::AidGivenThisTurn, 0);
    }
  }
}

}  // namespace game
