#include "client/match/hud/phase_button.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "client/core/scene/or_throw.h"
#include "client/match/data/player_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/selection/offers.h"
#include "client/match/sequences/turn_pace.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/ui/prompts/hardware_back.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/entities/entity_names.h"
#include "game/factions/fenlow/fenlow_prompts.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/setup/faction_utils.h"
#include "platform/content/picture.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/pointer_events.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

EarlyPressGuard& pressGuard() { return OrThrow(FindOnEventSystem<InputContextManager>()).PressGuard; }

std::string portraitOf(const EntityComponent& player) {
  EntityValues values;
  const std::string faction = values.Fill(player, "{Faction}");
  const std::string character = values.Fill(player, "{WendrikCharacter}");
  return character.empty() ? "art/badges/" + faction : "art/wanderers/" + faction + character;
}

// Returns whether this is the question in which the cult chooses its rituals. The cult's daylight has no other
// question, so a player who skips this one goes on to the evening.
bool isWholeDaylight(const SelectionNode& step) {
  return step.IsRoot() && step.Prompt() && step.Prompt()->id == VessaPrompts::Daylight;
}

// Returns whether the question only announces a turmoil, which begins when the player goes on. Until then, undoing a
// step may still avert it.
bool announcesTurmoil(const SelectionNode& step) {
  return step.Prompt() && SkerraPrompts::IsTurmoilNotice(step.Prompt()->id);
}

// The steps of this turn that can be undone, in no particular order.
const std::vector<EntityComponent*>& openSteps() {
  return OrThrow(MatchEntities().GetPlaymatPile(EntityNames::UndoStack)).Children().Items();
}

// Returns whether the player has done nothing in the daylight, judging by the steps that can be undone. If there are
// none, returns false: the player may have done something that can't be undone.
bool hasDoneNothingInDaylight() {
  const auto isOfDaylight = [](const EntityComponent* step) {
    return step->GetAttributeValue(KavonAttributes::Phase) == Phases::Daylight;
  };
  return !openSteps().empty() && std::ranges::none_of(openSteps(), isOfDaylight);
}

bool isAbility(EntityID id, const AbilityID& ability) {
  const EntityComponent* entity = MatchEntities().Find(id);
  return entity && entity->GetAttributeValue(CoreAttributes::AbilityIDAttribute) == ability;
}

bool offersAbility(const SelectionNode& step, const AbilityID& ability) {
  const auto* list = step.As<IEntityListSelection>();
  return list && std::ranges::any_of(list->AvailableSelections(),
                                     [&](EntityID offered) { return isAbility(offered, ability); });
}

// Returns whether the step offers anything except Undo and the claim of a dominance card.
bool offersDeeds(const SelectionNode& step) {
  const auto* list = step.As<IEntityListSelection>();
  return list && std::ranges::any_of(list->AvailableSelections(), [](EntityID offered) {
           return offered != UndoAbilityID() && !isAbility(offered, game::abilities::ClaimDominanceAbility);
         });
}

// Returns whether the insurgents may have forgotten to mobilize cards. Returns false if they have already mobilized in
// this turn, because they could have chosen more cards at that time. Also returns false if the player holds only
// ambushes, which are saved for battles.
bool mayHaveForgottenToMobilize() {
  const auto hasMobilized = [](const EntityComponent* step) {
    return isAbility(step->GetAttributeValue(TCAttributes::UndoAbility), game::abilities::MobilizeAbility);
  };
  const auto isAmbush = [](const EntityComponent* card) {
    return std::ranges::count(card->GetAttributeValue(KavonAttributes::CardTraits, {}), CardTrait::AmbushCard) > 0;
  };
  const EntityComponent& hand = OrThrow(MatchEntities().GetPlayerPile(Factions::FenlowAlliance, EntityNames::Hand));
  return std::ranges::none_of(openSteps(), hasMobilized) && !std::ranges::all_of(hand.Children(), isAmbush);
}

// Returns what the insurgents may have forgotten to do with their cards, as the end of a text key. Empty if there is
// nothing.
std::string unusedCards(const SelectionNode& step) {
  const bool crafts = offersAbility(step, game::abilities::CraftAbility);
  const bool mobilizes = offersAbility(step, game::abilities::MobilizeAbility) && mayHaveForgottenToMobilize();
  return crafts && mobilizes ? "CraftOrMobilize" : crafts ? "Craft" : mobilizes ? "Mobilize" : "";
}

}  // namespace

// What a press would do now: Disabled where it would do nothing.
PhaseButtonTypes PhaseButton::offer() const {
  using enum PhaseButtonTypes;
  if (TurnPace::Get().IsRecap()) return Skip;
  // A player who has put a battle's prompt aside to look at the board must open that prompt again to go on.
  if (SelectionPromptBehaviour::QuestionIsAside() && MatchEntities().Playmat()->GetOne<CombatInfoData>().InBattle())
    return Disabled;
  const KavonSelectionResponder& responder = *Model();
  const SelectionNode* step = Selection::Get().CurrentChoice();
  const PhaseButtonTypes named = !step                    ? Disabled
                                 : isWholeDaylight(*step) ? MoveToEvening
                                                          : GetCurrentPhaseState(*step);
  const PhaseButtonTypes leaving = SelectionPromptBehaviour::ShowsWayOut() ? Disabled : Cancel;
  if (named == Disabled) return Disabled;

  if (responder.MayAdvance() && responder.ValidateAdvance()) {
    // A press submits what the player has chosen, so the label must not be "Cancel" or "Skip". Cards are mobilized one
    // by one, and only the question for the first one can be canceled.
    const auto* list = step->As<IEntityListSelection>();
    const bool hasMobilized = named == Skip && step->Prompt() && step->Prompt()->id == FenlowPrompts::Mobilize;
    const bool handsIn = hasMobilized || (list && !list->PreviousSelections().empty());
    if ((named == None || named == Skip) && responder.AdvanceWouldEndTurn()) return EndTurn;
    if (handsIn && (named == Cancel || named == Skip)) return Dismiss;
    return named == Cancel ? leaving : named;
  }
  // For some later steps of a question, the rules don't say what this button does. It then cancels the step. Otherwise,
  // the player could only leave the step with a key.
  const bool cancels = named == Cancel || (named == None && !step->IsRoot());
  return cancels && responder.MayLeave() ? leaving : Disabled;
}

std::uint64_t PhaseButton::currentModelVersion() const {
  return 8 * ResponderView::currentModelVersion() + 4 * TurnPace::Get().IsRecap() +
         2 * SelectionPromptBehaviour::ShowsWayOut() + SelectionPromptBehaviour::QuestionIsAside();
}

void PhaseButton::dirtyUpdate() {
  const PhaseButtonTypes type = offer();
  OrThrow(Object().Find<Button>()).SetInteractable(type != PhaseButtonTypes::Disabled);
  OrThrow(Object().Find<HardwareBackEvents>()).SetEnabled(type == PhaseButtonTypes::Cancel);
  // Where a prompt has a button that does the same, both have the same text, such as "No ambush".
  const std::string asInPrompt = type == PhaseButtonTypes::Skip ? SelectionPromptBehaviour::GivingUp() : "";
  if (label)
    label->SetText(asInPrompt.empty() ? L::LT(fmt::format("hud.phasebutton.{}", EnumUtil::ToString(type)))
                                      : asInPrompt);
  if (filteredHint)
    filteredHint->SetActive(Model()->MayAdvance() && Model()->FiltersActive() && Model()->ValidateAdvance());
  showNextPlayer(type == PhaseButtonTypes::EndTurn);
  // A new warning of turmoil makes the button reject early presses, even if the label stays the same.
  const SelectionNode* step = Selection::Get().CurrentChoice();
  const bool warns = step && announcesTurmoil(*step);
  if (!std::exchange(warned, warns) && warns) shown = PhaseButtonTypes::Disabled;
  // When the button begins to do something else, presses are rejected for a moment. They may still be meant for what
  // the button did before.
  if (type != PhaseButtonTypes::Disabled && std::exchange(shown, type) != type)
    pressGuard().Change(OrThrow(Object().Find<Button>()));
  // When the recap ends, presses are rejected for a moment, because they may still be meant to skip the recap.
  // Resetting `shown` makes the comparison above find a change, even if the label stays the same.
  if (TurnPace::Get().IsRecap()) shown = PhaseButtonTypes::Disabled;
}

void PhaseButton::showNextPlayer(bool endsTurn) {
  if (!nextPlayer) return;
  nextPlayer->Object().SetActive(endsTurn);
  if (!endsTurn) return;
  const std::vector<EntityComponent*> players = MatchEntities().AllPlayers();
  const auto self = std::ranges::find(players, MatchEntities().GetActiveLocalPlayer());
  const EntityComponent& next = *players[(self - players.begin() + 1) % players.size()];
  nextPlayer->SetShown(Content::Main().Load<Picture>(portraitOf(next)));
}

// Returns whether a press must go back one step, with AttemptCancel(). AttemptAdvance() isn't suitable for this: if the
// step is optional, AttemptAdvance() would skip it and go on to the next one.
bool PhaseButton::goesBack() const {
  return offer() == PhaseButtonTypes::Cancel && !Selection::Get().CurrentChoice()->IsRoot() && Model()->MayLeave();
}

bool PhaseButton::LosesNothing() const {
  if (offer() == PhaseButtonTypes::Cancel) return true;
  // The second press of a double click may be a mistake, and perhaps its effect can't be undone. The first press may
  // have been on this button, at the time `pressedAt`, or a key press on another control, at the time TakenAt().
  if (PressStartTime() - std::max(pressedAt, pressGuard().TakenAt()) < slowestDoubleClick) return false;
  const SelectionNode* step = Selection::Get().CurrentChoice();
  return !step || (HasNothingToChoose(*step) && !announcesTurmoil(*step));
}

void PhaseButton::Event_NextPhase() {
  if (!Model() || offer() == PhaseButtonTypes::Disabled || !confirming.Ended()) return;
  if (!LosesNothing() && !pressGuard().HasSettled(OrThrow(Object().Find<Button>()))) return;
  pressedAt = Clock::Main().UnscaledTime();
  shown = PhaseButtonTypes::Disabled;  // makes dirtyUpdate() notice the next step, even if it has the same label
  if (TurnPace::Get().IsRecap()) {
    TurnPace::Get().SkipRecap();
  } else if (goesBack()) {
    Model()->AttemptCancel();
  } else if (const std::string question = doubt(); !question.empty()) {
    confirming = Start(advanceIfConfirmed(question));
  } else {
    Model()->AttemptAdvance();
  }
}

std::string PhaseButton::doubt() const {
  const SelectionNode* step = Selection::Get().CurrentChoice();
  if (!step || HasNothingToChoose(*step) || Model()->FiltersActive()) return {};
  const EntityComponent& player = OrThrow(MatchEntities().GetActiveLocalPlayer());
  const auto faction = player.GetOne<FactionData>().Faction();
  const bool endsDaylight = offer() == PhaseButtonTypes::MoveToEvening;
  if (endsDaylight && faction && FactionUtils::IsWanderer(*faction) && hasDoneNothingInDaylight() && offersDeeds(*step))
    return "kavon.varne.actions.endDaylightConfirmation.Wendrik";
  const bool isFenlow = faction == Factions::FenlowAlliance;
  if (!isFenlow && faction != Factions::OstrelBryx) return {};
  if (Model()->AdvanceWouldEndTurn() && player.GetOne<PlayerActionData>().RemainingActions().value_or(0) > 0)
    return fmt::format("kavon.varne.actions.endTurnConfirmation.{}", EnumUtil::ToString(*faction));
  const std::string unused = isFenlow && endsDaylight ? unusedCards(*step) : "";
  return unused.empty() ? unused : "kavon.varne.actions.endDaylightConfirmation." + unused;
}

Steps<Wait> PhaseButton::advanceIfConfirmed(std::string question) {
  const std::uint64_t step = Model()->Version();
  const auto prompt = std::make_shared<ConfirmOrDenyPrompt>(std::move(question));
  // "Loss" selects the "No" button first. A "Yes" often can't be undone, because the player then draws cards.
  prompt->WithFlavor("Loss");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, prompt);
  // The player has confirmed leaving that step, not one that has opened in the meantime.
  if (prompt->Result && Model() && Model()->Version() == step) Model()->AttemptAdvance();
}

std::string PhaseButton::GetLocalizedTooltip() {
  const PhaseButtonTypes type = Model() ? offer() : PhaseButtonTypes::Disabled;
  if (type == PhaseButtonTypes::Disabled) return {};
  if (TurnPace::Get().IsRecap()) return L::LT("tooltip.ui.phase.recap");
  if (type == PhaseButtonTypes::Dismiss || type == PhaseButtonTypes::None) return L::LT("tooltip.ui.advanceday");
  return L::LT(fmt::format("tooltip.ui.phase.{}", EnumUtil::ToString(type)));
}

DESCRIBE_RECORD(PhaseButton, void, MEMBER(label, "label"), MEMBER(filteredHint, "filteredHint"),
                MEMBER(nextPlayer, "nextPlayer"), OPERATION(Event_NextPhase, "Event_NextPhase"))

}  // namespace client::match
