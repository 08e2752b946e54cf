/*
 * Runs the windows of a turn in which a player activates abilities or crafts. Each window is a
 * loop: it finishes interrupted work, lists what the player can pay for, asks through an
 * AbilityChoice, saves, and then decides whether to ask again. AbilityChoice passes the answer to
 * its answer action, by default ReccuringAbilitySelection, which runs the chosen ability. Undoing
 * is offered as one more ability in the same list. The player's turn location is the shared
 * signal: an undo or the end of the game changes it, and the loops compare it after each choice.
 */
#include "game/turn/ability_loops.h"

#include <algorithm>

#include "engine/actions/message_action.h"
#include "engine/pickers/selected_ability.h"
#include "engine/undo/undo_ability.h"
#include "foundation/messages/selection_answers.h"
#include "game/attributes.h"
#include "game/cards/crafting.h"
#include "game/content/ability_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/match/prompts.h"
#include "game/match_utility.h"
#include "game/pickers/game_pickers.h"
#include "game/records/playmat_records.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/run_abilities.h"
#include "game/rules/undo_actions.h"
#include "game/turn/checkpoints.h"
#include "game/turn/reconnect.h"

namespace game {
namespace {

using enum AbilityTypes;
using ReconnectablePhaseUtils::ReconnectDamageThreeActions;

// Entities that have abilities (some cards, or the player entity), and the type of the abilities to offer.
struct Source {
  std::vector<Entity*> carriers;
  AbilityTypes type;
};

// Both the windows and CardAbilities() select through this function, so they apply the same test
// of type and cost.
AbilityList usableOf(const Source& source, KavonPlayerEntity& player, const Context& context) {
  return MatchUtility::SelectAbilities(source.carriers, [&](AbilityDefinition& ability) {
    return player.AbilityTypeFilterCanRun(ability, source.type, context);
  });
}

// Returns the abilities of the entities in `sources` that the player can pay for now, and last the undo ability if
// there is a step to undo.
AbilityList usable(KavonPlayerEntity& player, const Context& context, std::initializer_list<Source> sources) {
  AbilityList abilities;
  for (const Source& source : sources) {
    std::ranges::copy(usableOf(source, player, context), std::back_inserter(abilities));
  }
  // Because of this entry, a list with nothing to activate isn't necessarily empty. Callers
  // therefore test with HasMoreThanUndo() or isOnly(), not just with empty().
  player.match.playmat->undo->AddUndoToSelection(abilities, &player);
  return abilities;
}

AbilityList birdsongAbilities(KavonPlayerEntity& player, const Context& context) {
  return usable(player, context,
                {{player.persistentArea->Children(), BirdsongActivated}, {{&player}, BirdsongActivated}});
}

// The hand is listed twice because its cards are searched for two types: abilities that are
// activated from the hand, and playing the card itself.
AbilityList daylightAbilities(KavonPlayerEntity& player, const Context& context) {
  return usable(player, context,
                {{player.persistentArea->Children(), DaylightActivated},
                 {player.hand->Children(), DaylightHandActivated},
                 {player.hand->Children(), PlayAbility},
                 {{&player}, DaylightActivated}});
}

AbilityList craftAbilities(KavonPlayerEntity& player, const Context& context) {
  return usable(player, context, {{player.hand->Children(), PlayAbility}});
}

bool isOnly(const AbilityList& abilities, const AbilityID& id) {
  return abilities.size() == 1 && abilities.front()->GetAbilityID() == id;
}

void askFor(AbilityPicker& pick, const AbilityList& abilities, KavonPlayerEntity& player, std::string_view prompt,
            PhaseButtonTypes button) {
  pick.Ask(player, prompt);
  // Makes passing possible. The next two attributes set the buttons for the two steps: choosing an
  // ability, and then choosing its targets.
  pick.forced = false;
  pick.Has(KavonAttributes::GeneralPhaseButton, button);
  pick.Has(KavonAttributes::StepTwoSelectionPhaseButton, StepTwoPhaseButtons(abilities));
}

// Creates the question in which the player chooses a card to craft, or another ability. If `hasActions` is false, the
// player is still asked, but the text says that there is nothing to do.
std::shared_ptr<AbilityPicker> offerCrafting(const AbilityList& abilities, KavonPlayerEntity& player, Context& context,
                                             const std::string& prompt, bool hasActions) {
  TargetMap offered;
  for (AbilityDefinition* ability : abilities) offered[ability->GetSourceEntityID()] = ability->Targets(context);
  const auto pick = Make<SelectTargetsFrom>(std::move(offered), player.match);
  // The text for the empty case is the prompt with a suffix: "Craft" would become
  // "Craft.NoActions". `hasActions` can be false although `abilities` has entries, and these are
  // still offered.
  askFor(*pick, abilities, player, hasActions ? prompt : prompt + ".NoActions",
         hasActions ? PhaseButtonTypes::Skip : PhaseButtonTypes::None);
  return pick;
}

// Finishes a craft that was interrupted because the match was left.
Steps<ActionPtr> finishCraft(KavonPlayerEntity* player) {
  co_yield Each(ReconnectDamageThreeActions(player));
  co_yield ResumeFavorCraft(*player);
}

// The windows call this after each choice and before they decide whether to end, so a pass is
// saved as well.
void save(KavonPlayerEntity& player) { player.SaveGame({.clearDisplayActions = true}); }

}  // namespace

// ---- One choice

Steps<ActionPtr> ReccuringAbilitySelection::execute() {
  const EntityIDTargetResponses answer = context->GetTarget<EntityIDTargetResponses>();
  // The cast yields nullptr for an entity that isn't an ability, and also if no entity was found.
  // Both count as a pass.
  selectedAbility = dynamic_cast<AbilityDefinition*>(FindEntity(match, answer.entityID));
  selectionMade = selectedAbility != nullptr;
  if (!selectionMade) co_return;
  co_yield SendTo(Make<SelectionFinished>(), *context, match);
  co_yield PayAndRun(*selectedAbility, *context, TargetResponseQueue(answer.targetResponses));
}

std::shared_ptr<AbilityPicker> OfferAbilities(const AbilityList& abilities, KavonPlayerEntity& player,
                                              std::string_view prompt) {
  const auto pick = Make<SelectedAbility>(abilities, player.match);
  askFor(*pick, abilities, player, prompt, PhaseButtonTypes::Skip);
  return pick;
}

OrderedMap<EntityID, PhaseButtonTypes> StepTwoPhaseButtons(const AbilityList& abilities) {
  OrderedMap<EntityID, PhaseButtonTypes> buttons;
  for (const AbilityDefinition* ability : abilities) {
    // The same attribute has two uses: on a question it sets the button of the first step, on an
    // ability that of the second. An ability without it gets Cancel.
    buttons[ability->entityID] =
        ability->GetAttributeValue(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::Cancel);
  }
  return buttons;
}

bool HasMoreThanUndo(const AbilityList& abilities) {
  return std::ranges::any_of(abilities,
                             [](AbilityDefinition* one) { return one->GetAbilityID() != abilities::UndoAbility; });
}

AbilityList CardAbilities(KavonPlayerEntity& player, const Entity& area, AbilityTypes type, const Context& context) {
  return usableOf({area.Children(), type}, player, context);
}

// Unlike daylightAbilities(), this leaves out playing cards from the hand. `own` is added
// unfiltered, so the caller must pass only abilities that can be used now.
AbilityList DaylightAbilitiesWith(const AbilityList& own, KavonPlayerEntity& player, const Context& context) {
  AbilityList abilities = CardAbilities(player, *player.persistentArea, DaylightActivated, context);
  std::ranges::copy(CardAbilities(player, *player.hand, DaylightHandActivated, context), std::back_inserter(abilities));
  std::ranges::copy(own, std::back_inserter(abilities));
  player.match.playmat->undo->AddUndoToSelection(abilities, &player);
  return abilities;
}

Steps<ActionPtr> AbilityChoice::execute() {
  co_yield Targeting(answerAction, pick);
  // The order matters: the first target is only read if the question succeeded.
  passed = !pick->succeeded || !pick->targets.front()->entityID;
  const bool isStep =
      pass == Pass::IsAStep || (pass == Pass::IsAStepAmongOthers && match.playmat->undo->GetUndoForSelection(&player));
  if (passed && isStep) co_yield KavonUndoActions::CreateReturnToPassedSelectionNode(player);
}

std::shared_ptr<Picker> LastChanceToUndo(KavonPlayerEntity& player, std::string_view prompt) {
  UndoAbility* undo = player.match.playmat->undo->GetUndoForSelection(&player);
  if (!undo) return nullptr;
  auto pick = Make<SelectedAbility>(std::vector{undo}, player.match);
  pick->Ask(player, prompt);
  pick->forced = false;
  // There is no Skip button here, unlike in OfferAbilities(), but the question can still be
  // passed. ReccuringAbilitySelection then does nothing.
  pick->Has(KavonAttributes::GeneralPhaseButton, PhaseButtonTypes::None);
  return Targeting(Make<ReccuringAbilitySelection>(player.match), pick);
}

std::shared_ptr<Picker> ConfirmEndOfTurn(KavonPlayerEntity& player) {
  const auto pick = LastChanceToUndo(player, Prompts::EndTurn);
  if (pick) pick->Has(KavonAttributes::ThisWillEndTurnIfPassed, true);
  return pick;
}

// ---- The windows. When the game is over, the turn location changes, which ends each of them.

Steps<ActionPtr> BirdsongActivations::execute() {
  // Any checkpoint can be the window: what counts is that the location stays as it was on entry.
  const int window = player.CurrentTurnLocation();
  while (true) {
    co_yield Each(ReconnectDamageThreeActions(&player));
    const AbilityList abilities = birdsongAbilities(player, *context);
    if (!HasMoreThanUndo(abilities)) co_return;

    const auto choice = Make<AbilityChoice>(player, OfferAbilities(abilities, player, prompt));
    co_yield choice;
    save(player);
    if (choice->passed || player.CurrentTurnLocation() != window) co_return;
  }
}

Steps<ActionPtr> DaylightActivations::execute() {
  if (player.CanCraftExceptForItem()) co_yield FirstTimeHint(FirstTimeHints::NoItemToCraft, player);
  while (true) {
    co_yield Each(player.DeferredFieldHospital());
    co_yield Each(finishCraft(&player));
    // The field hospital or the craft may have undone a step or won the game. Both can change the turn location.
    if (player.CurrentTurnLocation() != Checkpoints::Daylight) co_return;
    const AbilityList abilities = daylightAbilities(player, *context);
    // A list with only the undo ability ends the window, but an empty one doesn't: then the player
    // is told that there is nothing to do.
    if (isOnly(abilities, abilities::UndoAbility)) co_return;

    // Claiming dominance alone doesn't count as an action, but it stays on offer. Together with an
    // undo, the list has two entries, and `hasActions` is true.
    const bool hasActions = !abilities.empty() && !isOnly(abilities, abilities::ClaimDominanceAbility);
    const auto pick = offerCrafting(abilities, player, *context, prompt, hasActions);
    pick->Has(KavonAttributes::CanActivateDominance, true);
    const auto choice = Make<AbilityChoice>(player, pick);
    co_yield choice;
    save(player);
    if (choice->passed || player.CurrentTurnLocation() != Checkpoints::Daylight) co_return;
    // If the player has undone a step, the loop continues even if there is nothing to activate. The player may have
    // undone the answer to a question of the field hospital. Then this question must be asked again.
    const bool tookBack = pick->targets.front()->entityID == match.playmat->undo->entityID;
    // Without this check, an empty list after the last activation would lead to another question,
    // with nothing to choose.
    if (!tookBack && !HasMoreThanUndo(daylightAbilities(player, *context))) co_return;
  }
}

Steps<ActionPtr> CraftActivations::execute() {
  const int window = player.CurrentTurnLocation();
  while (true) {
    co_yield Each(finishCraft(&player));
    if (player.CurrentTurnLocation() != window) co_return;  // the game is over: the craft has let somebody win
    const AbilityList abilities = craftAbilities(player, *context);
    const auto pick = offerCrafting(abilities, player, *context, Prompts::CraftActivations, HasMoreThanUndo(abilities));
    pick->Has(KavonAttributes::ThisWillEndTurnIfPassed, true);
    const auto choice = Make<AbilityChoice>(player, pick, AbilityChoice::Pass::IsFinal);
    co_yield choice;
    // The pass isn't recorded as a step, and the earlier steps are dropped before saving, so the
    // saved match has nothing left to undo.
    if (choice->passed) co_yield ClearUndoStack(match);
    save(player);
    if (choice->passed || player.CurrentTurnLocation() != window) co_return;

    const AbilityList left = craftAbilities(player, *context);
    // Suppose only the undo ability is left: Auto ends, and the other two modes ask again. If
    // `left` is empty, only RequireSelection does.
    const bool asksAgain = HasMoreThanUndo(left) || mode == AdvanceMode::RequireSelection ||
                           (mode == AdvanceMode::RequireSelectionIfUndo && !left.empty());
    if (!asksAgain) co_return;
  }
}

}  // namespace game
