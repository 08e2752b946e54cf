#include "engine/actions/run_choice.h"

#include "engine/actions/cost_action.h"
#include "engine/actions/decorators.h"
#include "engine/actions/message_action.h"
#include "engine/entities/ability.h"
#include "engine/match.h"
#include "engine/pickers/target_response_queue.h"
#include "foundation/messages/selection_answers.h"
#include "runtime/log.h"

namespace engine {

Steps<ActionPtr> RunAbility::execute() {
  const auto& answer = context->GetTarget<EntityIDTargetResponses>();
  const TargetResponseQueue chosen(answer.targetResponses);
  if (Entity* const* entity = match.entities.Find(answer.entityID)) {
    selectedAbility = dynamic_cast<AbilityDefinition*>(*entity);
  }
  co_yield SendTo(Make<SelectionFinished>(), *context, match);

  succeeded = selectedAbility;
  if (!succeeded) {
    LogError("The answer names no ability: {}", context->GetTarget<EntityIDTargetResponses>().ToString());
    co_return;
  }
  if (runCost) co_yield selectedAbility->Cost(*context);
  co_yield AsAction(
      [ability = selectedAbility, context = context->WithTarget(chosen)] { return ability->Action(context); }, match);
}

Steps<ActionPtr> CustomChoiceActions::execute() {
  co_yield SendTo(Make<SelectionFinished>(), *context, match);
  const int index = context->GetTarget<const int>();
  succeeded = index >= 0 && index < std::ssize(responses);
  if (succeeded) co_yield WithContext(responses[index], context);
}

}  // namespace engine
