/*
 * Turns entity choices into questions and turns the answers back into entity pointers. The base
 * class first runs PickTargets(), waits for a response if that yielded a question, and then calls
 * ParseResponse() for the result. SelectedFrom can skip the question, in which case `autoSelected`
 * carries its result from one call to the other. TakeFrom yields no question, so its whole work is
 * done in ParseResponse().
 */
#include "engine/pickers/entity_pickers.h"

#include "engine/entities/player_entity.h"
#include "engine/pickers/answers.h"
#include "foundation/logging/debug.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"

namespace engine {

ActionPtr EntityPicker::askFor(std::shared_ptr<TargetInformation> step) {
  step->targetPrompt = prompt;
  // This reads the step's class name, so it has to come before the step is moved into the
  // question.
  step->overrideKind = kind.empty() ? std::string(step->Class().name) : kind;
  // The question needs one entity that offers the step. Without `targetEntity` this is the player
  // who owns the source, or the source itself if nobody owns it.
  const Entity* offering = targetEntity;
  if (!offering) offering = context->source->owningPlayer;
  if (!offering) offering = context->source;
  const auto question = targetsQuestion({{offering->entityID, {std::move(step)}}});
  question->ignoreFirst = true;
  question->forced = autoForceOuter;
  return ask(question);
}

std::vector<Entity*> EntityPicker::ParseResponse(const Value& answer) {
  const auto chosen = ChosenTargets(answer);
  if (!chosen || chosen->targetResponses.empty()) return {};
  // Only the first response counts, because askFor() offers a single step.
  const auto list = std::dynamic_pointer_cast<EntityListTargetResponse>(chosen->targetResponses.front());
  if (!list) return {};
  std::vector<Entity*> picked = AsEntities(list->entityList, match);
  // The answer is taken as a whole or not at all: if it names three entities and two are found,
  // the result is empty, not those two.
  if (picked.size() == list->entityList.size()) return picked;
  Debug::LogError("An answer names an entity that the match doesn't have: " + JSON::ToJSON(answer));
  return {};
}

Steps<ActionPtr> SelectedFrom::PickTargets() {
  // The picker can run again. A list left from an earlier run would make ParseResponse() ignore
  // the new answer.
  autoSelected.reset();
  std::vector<Entity*> valid = Matching(entities, propertiesPhrases, *context);
  const int required = min == -1 ? max : min;
  // With `max` 3, `min` -1 and two valid entities, 3 >= 2 holds and both are picked. With `max` 1
  // and two valid entities, the player is asked. If nothing is valid, the picked list is empty and
  // the picker doesn't succeed.
  if (autoSelect && forced && required >= static_cast<int>(valid.size())) {
    autoSelected = std::move(valid);
    co_return;
  }
  auto step = Make<EntityListTargetInformation>();
  for (const Entity* entity : valid) step->validTargets.push_back(entity->entityID);
  step->numberToSelect = max;
  step->minimumToSelect = min;
  step->forced = forced;
  step->hintTargetMap = hintTargetMap;
  step->attributes = targetInfoAttributes;
  co_yield askFor(step);
}

std::vector<Entity*> SelectedFrom::ParseResponse(const Value& answer) {
  return autoSelected ? *autoSelected : EntityPicker::ParseResponse(answer);
}

KnapsackSelectedFrom::KnapsackSelectedFrom(const OrderedMap<Entity*, int>& weights, int targetWeight,
                                           KnapsackSelectionMode mode, Match& match)
    : EntityPicker(match), weights(weights), targetWeight(targetWeight), mode(mode) {}

KnapsackSelectedFrom::~KnapsackSelectedFrom() = default;

// The answer is read by the inherited ParseResponse(), so it has to be an entity list like that of
// SelectedFrom.
Steps<ActionPtr> KnapsackSelectedFrom::PickTargets() {
  auto step = Make<KnapsackEntityListTargetInformation>();
  for (const auto& [entity, weight] : weights) step->validTargets[entity->entityID] = weight;
  step->targetWeight = targetWeight;
  step->knapsackSelectionMode = mode;
  step->forced = forced;
  co_yield askFor(step);
}

std::vector<Entity*> TakeFrom::ParseResponse(const Value&) {
  std::vector<Entity*> taken = Matching(pile.Children(), propertiesPhrases, *context);
  // Only ever shortens the list, since a larger size would pad it with null pointers. If three
  // children match, 1 keeps the first, 5 keeps all three and 0 keeps none.
  if (number >= 0 && number < static_cast<int>(taken.size())) taken.resize(number);
  return taken;
}

}  // namespace engine
