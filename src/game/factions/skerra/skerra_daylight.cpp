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

// The client shows the columns as the selection phases that follow the one of the birdsong.
int selectionPhaseOf(DecreeTypes column) { return static_cast<int>(column) + 2; }

// Whatever is chosen may be taken back before its further steps are answered.
OrderedMap<EntityID, PhaseButtonTypes> waysBack(const TargetMap& offer) {
  OrderedMap<EntityID, PhaseButtonTypes> buttons;
  for (const auto& [choice, steps] : offer) buttons[choice] = PhaseButtonTypes::Cancel;
  return buttons;
}

// A question of the decree. Its context is the one in which the abilities were offered: they may have left notes there.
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
    // The player may come back here from a column.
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

// The column is looked up anew each time: taking a step back may open an earlier one again.
Steps<ActionPtr> SkerraDynastiesDaylightAction::resolveDecree() {
  decreeIsOver = false;
  // A match is saved before the end of a column is announced, and may have been left there.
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
  if (match.WinnerExists()) co_return;  // by an outrage
  if (Entity* card = Noted(player, KavonAttributes::ChosenCardForExhausting);
      card && card->Parent() == player.battleDecree) {
    // The match was left in the battle of this card.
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

// The player may still use an ability, or take a step back. Then the column gets another try.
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
  // Or the card that the last battle owes to an outrage could be spent first.
  co_yield AbilityTriggerUtils::PostRemoveAbilityTriggers(player);
  if (match.WinnerExists()) co_return;
  Context offeredIn(player);
  TargetMap offer = player.GetDaylightAbilities(offeredIn);
  if (offer.empty()) {
    decreeIsOver = true;
    co_return;
  }
  const bool endsTurn = offer.size() == 1 && offer.contains(match.playmat->undo->entityID) && !hasEveningCards(player);
  // The general question for a daylight ability goes by the name of the insurgents.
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
