/*
 * Builds the questions of this game's pickers and reads the answers. Each PickTargets copies the
 * picker's fields into a message and yields it through `ask`; the matching ParseResponse turns the
 * answer into a vector of targets, which is empty if the answer can't be used.
 */
#include "game/pickers/game_pickers.h"

#include <algorithm>

#include "engine/entities/entity.h"
#include "engine/pickers/answers.h"
#include "game/factions/ebbling/prices.h"

namespace game {

Steps<ActionPtr> IntTarget::PickTargets() {
  // Drops the value of an earlier question, since AsEntityTargetList copies this counter once the
  // steps are done.
  selectionCounter.reset();
  auto question = Make<IntChoiceRequired>();
  question->amount = amount;
  question->min = min;
  question->forced = forced;
  question->kind = kind;
  question->sourceEntity = source;
  co_yield ask(question);
}

std::vector<int> IntTarget::ParseResponse(const Value& answer) {
  const std::optional<int> number = ChosenNumber(answer);
  // Tests whether there is a number, not its value, so an answer of 0 gives one target.
  return number ? std::vector{*number} : std::vector<int>();
}

Steps<ActionPtr> EbblingPricesPicker::PickTargets() {
  selectionCounter.reset();
  auto question = Make<EbblingPricesRequired>();
  question->currentPrices = currentPrices;
  question->forced = forced;
  question->kind = kind;
  co_yield ask(question);
}

std::vector<EbblingPrices> EbblingPricesPicker::ParseResponse(const Value& answer) {
  EbblingPrices prices;
  if (const auto chosen = answer.AsObject<ChosenEbblingPrices>()) {
    prices = chosen->selection;
  } else if (const auto* members = answer.As<Value::Map>()) {
    for (const auto& [name, value] : *members) {
      const auto service = EnumUtil::TryParse<EbblingService>(name);
      // Entries with an unknown service or a price that isn't an integer are skipped.
      if (const int* price = value.As<int>(); service && price) prices[*service] = *price;
    }
    // Tells an unreadable answer from an empty one. A map with a single unknown name leaves
    // `prices` empty and is rejected here, while a map without members goes on to AreValidPrices.
    if (prices.empty() && !members->empty()) return {};
  } else {
    return {};
  }

  if (!AreValidPrices(prices, attributes.get())) return {};
  return {prices};
}

Steps<ActionPtr> SelectTargetsFrom::PickTargets() {
  selectionCounter.reset();
  const auto question = targetsQuestion(fromTargets);
  question->ignoreFirst = ignoreFirst;
  question->targetPreferences = targetPreferences;
  co_yield ask(question);
}

std::vector<std::shared_ptr<EntityIDTargetResponses>> SelectTargetsFrom::ParseResponse(const Value& answer) {
  const auto chosen = ChosenTargets(answer, fromTargets);
  if (!chosen) return {};
  return {chosen};
}

std::shared_ptr<EntityListTargetInformation> ChooseExactly(int count, const std::vector<Entity*>& entities,
                                                           std::string kind) {
  auto step = Make<EntityListTargetInformation>();
  // Each pointer is dereferenced, so `entities` must not contain nullptr.
  for (const Entity* entity : entities) step->validTargets.push_back(entity->entityID);
  step->numberToSelect = step->minimumToSelect = count;
  step->overrideKind = std::move(kind);
  step->forced = true;
  return step;
}

}  // namespace game
