#include "engine/actions/events.h"
#include "engine/undo/undo_ability.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/battle/interrupt_cards.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/pieces.h"
#include "game/factions/skerra/resolve_decree.h"
#include "game/factions/skerra/skerra_phases.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/factions/skerra/turmoil.h"
#include "game/match/prompts.h"
#include "game/pickers/game_pickers.h"
#include "game/records/playmat_records.h"
#include "game/rules/ability_triggers.h"
#include "game/turn/ability_loops.h"
#include "game/turn/reconnect.h"

namespace game {
namespace {

// Returns the value of SelectionPhase by which the client knows the decree column being resolved. 0 stands for no
// column, and 1 for adding cards in birdsong.
int selectionPhaseOf(DecreeTypes column) { return static_cast<int>(column) + 2; }

// Returns a Cancel button for each choice, which the player can use while answering the further steps of that choice.
OrderedMap<EntityID, PhaseButtonTypes> waysBack(const TargetMap& offer) {
  OrderedMap<EntityID, PhaseButtonTypes> buttons;
  for (const auto& [choice, steps] : offer) buttons[choice] = PhaseButtonTypes::Cancel;
  return buttons;
}

// Creates the question in which the player resolves a card of the decree or uses an ability. `offeredIn` must be the
// context that was passed to GetDaylightAbilities(), because the abilities may have stored parameters in it.
std::shared_ptr<SelectTargetsFrom> decreeQuestion(TargetMap offer, const Context& offeredIn, std::string_view prompt,
                                                  Match& match) {
  auto buttons = waysBack(offer);
  auto pick = Make<SelectTargetsFrom>(std::move(offer), match);
  pick->Ask(*offeredIn.source, prompt);
  pick->context = offeredIn;
  pick->kind = "SkerraResolveDecree";
  pick->Has(KavonAttributes::CanActivateDominance, true);
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, std::move(buttons));
  return pick;
}

bool hasEveningCards(KavonPlayerEntity& player) {
  return ChooseInterruptCards(player, CardTrait::EveningStart, {}).HasCards();
}

}  // namespace

Steps<ActionPtr> SkerraDynastiesDaylightAction::execute() {
  if (isAt(Checkpoints::Daylight)) {
    // Tells the client that no column of the decree is being resolved. SelectionPhase may still stand for a column if
    // the player has undone steps of the decree.
    co_yield ChangeAttribute(*match.playmat, KavonAttributes::SelectionPhase, 0);
    co_yield Make<DaylightActivations>(player);
    co_yield player.TransitionCurrentTurnLocation(Checkpoints::Daylight, SkerraCheckpoints::DecreeActivations);
  }
  if (isResolving()) {
    co_yield Each(resolveDecree());
    co_yield player.TransitionCurrentTurnLocation(SkerraCheckpoints::DecreeActivations, SkerraCheckpoints::Turmoil);
  }
  if (player.CurrentTurnLocation() >= SkerraCheckpoints::Turmoil &&
      player.CurrentTurnLocation() < Checkpoints::DaylightDone) {
    if (player.GetAttributeValue(KavonAttributes::InTurmoil, false)) {
      co_yield Make<TurmoilResolution>(player);
      co_yield ChangeAttribute(player, KavonAttributes::InTurmoil, false);
    }
    co_yield player.SetCurrentTurnLocation(Checkpoints::DaylightDone, /*clearDisplayActions=*/true);
  }
}

// Resolves the columns of the decree. Looks for the next column again each time, because undoing a step may reopen an
// earlier column.
Steps<ActionPtr> SkerraDynastiesDaylightAction::resolveDecree() {
  decreeIsOver = false;
  // Fires the event for the end of each column that is already done. A resumed match may have been saved just before
  // that event.
  for (DecreeTypes column : SkerraDynastiesPlayer::Columns) {
    if (player.DecreePileForDecreeType(column)->Children().empty()) continue;
    if (!player.GetAvailableCardsFromDecree(column).empty()) break;
    co_yield FireEvent("SkerraPost" + EnumUtil::ToString(column), match);
  }
  while (isResolving() && !decreeIsOver) {
    const DecreeTypes column = player.GetNextAvailableDecree();
    co_yield Each(column == DecreeTypes::Invalid ? finalOffer() : resolveColumn(column));
  }
  co_yield ChangeAttribute(*match.playmat, KavonAttributes::SelectionPhase, 0);
  co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
}

Steps<ActionPtr> SkerraDynastiesDaylightAction::resolveColumn(DecreeTypes column) {
  const std::string name = EnumUtil::ToString(column);
  co_yield ChangeAttribute(*match.playmat, KavonAttributes::SelectionPhase, selectionPhaseOf(column));
  if (!player.IsAI()) {
    std::vector<std::string> suits;
    for (const Entity* card : player.GetAvailableCardsFromDecree(column)) suits.push_back(FancySuitStr(Suit(*card)));
    co_yield match.playmat->SetNonPromptText("nonPrompt.decreeResolve_" + name,
                                             TextVariables().WithObject("[Suits]", JoinString(suits, ", ")));
  }
  co_yield FireEvent("PreSkerraResolve" + name, match);

  while (isResolving() && !decreeIsOver && player.GetNextAvailableDecree() == column) {
    co_yield Each(resolveCard(column));
  }
  co_yield ChangeAttribute(player, CoreAttributes::BadSelections, 0);
  if (!decreeIsOver && !match.WinnerExists()) co_yield FireEvent("SkerraPost" + name, match);
}

Steps<ActionPtr> SkerraDynastiesDaylightAction::resolveCard(DecreeTypes column) {
  const Suits firstSuit = Suit(*player.GetAvailableCardsFromDecree(column).front());
  co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
  if (match.WinnerExists()) co_return;  // somebody may have won by points for an outrage
  if (Entity* card = Noted(player, KavonAttributes::ChosenCardForExhausting);
      card && card->Parent() == player.battleDecree) {
    // The match was left during the battle that resolves this card.
    co_yield Each(ReconnectablePhaseUtils::ReconnectCombat(&player));
    co_yield ChangeAttribute(*card, KavonAttributes::StatusList, std::vector{Statuses::Exhausted});
    co_yield ChangeAttribute(player, KavonAttributes::ChosenCardForExhausting, EntityID());
    player.SaveGame({.clearDisplayActions = true});
    co_return;
  }

  if (const TargetMap plays = player.GetDecreeSelections(column); !plays.empty()) {
    Context offeredIn(player);
    TargetMap offer = player.GetDaylightAbilities(offeredIn);
    for (const auto& [play, steps] : plays) offer[play] = steps;
    const auto resolve = Make<SkerraDynastiesResolveDaylightAction>(player, column);
    co_yield Targeting(resolve, decreeQuestion(std::move(offer), offeredIn, SkerraPrompts::Resolve(column), match));
    if (!resolve->enterTurmoil) co_return;
  }
  co_yield Each(announceTurmoil(column, firstSuit));
}

// Tells the player that the column of the decree can't be resolved. If the player then uses an ability or undoes a
// step, the column gets another try; otherwise turmoil follows.
Steps<ActionPtr> SkerraDynastiesDaylightAction::announceTurmoil(DecreeTypes column, Suits brokenSuit) {
  if (!player.NotDisabled("Turmoil")) {
    decreeIsOver = true;
    co_return;
  }
  const TurmoilContext reason = ProvideTurmoilContext(player, column, brokenSuit);
  Context offeredIn(player);
  TargetMap offer = player.GetDaylightAbilities(offeredIn);
  auto buttons = waysBack(offer);
  buttons[player.entityID] = PhaseButtonTypes::MoveToEvening;
  auto pick = Make<SelectTargetsFrom>(std::move(offer), match);
  pick->Ask(player, reason.prompt, reason.variables);
  pick->context = offeredIn;
  pick->forced = false;
  pick->Has(KavonAttributes::CanActivateDominance, true);
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, std::move(buttons));
  co_yield Targeting(Make<SkerraDynastiesResolveDaylightAction>(player, column), pick);
  if (pick->succeeded) co_return;
  decreeIsOver = true;
  if (reason.log) co_yield AddGameLog(*reason.log, match);
  co_yield ChangeAttribute(player, KavonAttributes::InTurmoil, true);
}

Steps<ActionPtr> SkerraDynastiesDaylightAction::finalOffer() {
  // Makes the player pay for an outrage that the last battle has caused. Otherwise the player could first spend the
  // card that is owed for it.
  co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
  if (match.WinnerExists()) co_return;
  Context offeredIn(player);
  TargetMap offer = player.GetDaylightAbilities(offeredIn);
  if (offer.empty()) {
    decreeIsOver = true;
    co_return;
  }
  const bool endsTurn = offer.size() == 1 && offer.contains(match.playmat->undo->entityID) && !hasEveningCards(player);
  // FenlowPrompts::Daylight is a general question for an ability of daylight. Despite its name, this faction uses it,
  // too.
  const auto pick =
      decreeQuestion(std::move(offer), offeredIn, endsTurn ? Prompts::EndTurn : FenlowPrompts::Daylight, match);
  pick->forced = false;
  if (endsTurn) pick->Has(KavonAttributes::ThisWillEndTurnIfPassed, true);
  pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::MoveToEvening);
  using enum AbilityChoice::Pass;
  const auto choice = Make<AbilityChoice>(player, pick, endsTurn ? IsFinal : IsAStepAmongOthers);
  choice->answerAction = Make<SkerraDynastiesResolveDaylightAction>(player, DecreeTypes::Invalid);
  co_yield choice;
  decreeIsOver = choice->passed;
}

}  // namespace game
