/*
 * Offers abilities under the IDs of their source entities, and keeps that offer so that
 * ParseResponse() can read the answer against it.
 */
#include "engine/pickers/selected_ability.h"

#include "engine/pickers/answers.h"

namespace engine {

Steps<ActionPtr> SelectedAbility::PickTargets() {
  offered.clear();
  // If two abilities share a source entity, the later one replaces the earlier.
  for (AbilityDefinition* ability : abilities) offered[ability->GetSourceEntityID()] = ability->Targets(*context);
  const auto question = targetsQuestion(offered);
  question->selectionParams = parameters;
  co_yield ask(question);
}

std::vector<std::shared_ptr<EntityIDTargetResponses>> SelectedAbility::ParseResponse(const Value& answer) {
  const auto chosen = ChosenTargets(answer, offered);
  if (!chosen) return {};
  return {chosen};
}

}  // namespace engine
