/*
 * Carries out a player's answer, which is read from the context's target. Both actions announce
 * that the selection is finished, check the answer, report the result in `succeeded`, and then
 * yield what was chosen.
 */
#include "engine/actions/run_choice.h"

#include "engine/actions/cost_action.h"
#include "engine/actions/decorators.h"
#include "engine/actions/message_action.h"
#include "engine/entities/ability.h"
#include "engine/match/match.h"
#include "engine/pickers/target_response_queue.h"
#include "foundation/messages/selection_answers.h"
#include "runtime/log.h"

namespace engine {

Steps<ActionPtr> RunAbility::execute() {
  const EntityIDTargetResponses answer = context->GetTarget<EntityIDTargetResponses>();
  // An unknown ID leaves the caller's default in place. An ID of an entity that is no ability sets
  // null instead, and the run fails below.
  if (Entity* const* entity = match.entities.Find(answer.entityID)) {
    selectedAbility = dynamic_cast<AbilityDefinition*>(*entity);
  }
  co_yield SendTo(Make<SelectionFinished>(), *context, match);

  succeeded = selectedAbility != nullptr;
  if (!succeeded) {
    LogError("The answer names no ability: {}", answer.ToString());
    co_return;
  }
  const Context chosen = context->WithTarget(TargetResponseQueue(answer.targetResponses));
  // The cost gets the original context; only the ability sees the chosen targets.
  if (runCost) co_yield selectedAbility->Cost(*context);
  co_yield AsAction([ability = selectedAbility, chosen] { return ability->Action(chosen); }, match);
}

Steps<ActionPtr> CustomChoiceActions::execute() {
  co_yield SendTo(Make<SelectionFinished>(), *context, match);
  const int index = context->GetTarget<int>();
  // With three responses, 0 to 2 are valid; -1 and 3 run nothing.
  succeeded = index >= 0 && index < std::ssize(responses);
  if (succeeded) co_yield WithContext(responses[index], context);
}

}  // namespace engine
