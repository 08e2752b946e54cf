/*
 * Finds abilities on a card and runs them as a paid step: first the cost, then the action, then,
 * if needed, the end of the undo history. The two classes look an ability up on the context's
 * target, one by type and one by trait, and both hand the first match to PayAndRun. Undo abilities
 * take another path, through RunAbility with an answer built here.
 */
#include "game/rules/run_abilities.h"

#include <algorithm>

#include "engine/actions/cost_action.h"
#include "engine/actions/decorators.h"
#include "engine/actions/run_choice.h"
#include "engine/actions/sequence.h"
#include "engine/entities/ability.h"
#include "engine/pickers/target_picker.h"
#include "engine/undo/undo_ability.h"
#include "foundation/messages/selection_answers.h"
#include "game/abilities/kavon_ability.h"
#include "game/attributes.h"
#include "game/match/presentation_names.h"
#include "game/match_utility.h"

namespace game {
namespace {

AbilityDefinition* first(const std::vector<AbilityDefinition*>& abilities) {
  return abilities.empty() ? nullptr : abilities.front();
}

}  // namespace

ActionPtr PayAndRun(AbilityDefinition& ability, Context context, Aim target) {
  auto& match = dynamic_cast<KavonMatch&>(ability.match);
  // The lambda owns its copy of the context, because the steps run after PayAndRun has returned.
  // `ability` and `match` are only referenced and must outlive the action.
  const auto steps = [&ability, &match, context = std::move(context), target]() -> Steps<ActionPtr> {
    co_yield ability.Cost(context);
    // Only the action gets the answers in `target`. The cost above sees the context as it was
    // passed in.
    co_yield AsAction([&ability, running = context.WithTarget(target)] { return ability.Action(running); }, match);
    // An undo ability must not clear the stack, or the player could take back only one step.
    if (!dynamic_cast<IAbilityDefinitionWithUndo*>(&ability) && !dynamic_cast<UndoAbility*>(&ability) &&
        !dynamic_cast<ICancellableAbility*>(&ability)) {
      co_yield ClearUndoStack(match);
    }
  };
  return AsAction(steps, match);
}

ActionPtr RunUndoAbility(UndoAbility& undo, const Context& context) {
  // RunAbility runs the ability that is named in the player's answer. If another ability calls this function, the
  // answer in `context` names that other ability. So RunAbility gets a new answer, which names the undo ability.
  const auto chosen = Make<EntityIDTargetResponses>();
  chosen->entityID = undo.entityID;
  const auto answer =
      Make<StaticTargetPicker<std::shared_ptr<EntityIDTargetResponses>>>(std::vector{chosen}, undo.match);
  return WithContext(Targeting(Make<RunAbility>(/*runCost=*/true, undo.match), answer), Context(context));
}

Steps<ActionPtr> RunAbilityWithType::execute() {
  AbilityDefinition* ability = first(MatchUtility::SelectAbilities(&context->Target(), [this](AbilityDefinition& one) {
    return one.GetAttributeValue(KavonAttributes::AbilityType, AbilityTypes::None) == type;
  }));
  if (ability) co_yield PayAndRun(*ability, *context, responses);
}

Steps<ActionPtr> RunAbilityWithTrait::execute() {
  AbilityDefinition* ability = first(MatchUtility::SelectAbilities(
      &context->Target(), [this](AbilityDefinition& one) { return HasCardTrait(one, trait); }));
  if (!ability) co_return;
  const bool interruptsBattle = trait == CardTrait::AttackInterrupt || trait == CardTrait::DefenderInterrupt;
  // Passes on the context's own target, which also held the card, where RunAbilityWithType passes
  // separately stored answers.
  const ActionPtr run = PayAndRun(*ability, *context, context->target);
  co_yield interruptsBattle ? AsSequence(run, SequenceNames::PlayBattleInterrupt) : run;
}

}  // namespace game
