/*
 * Reads the players' answers for the pickers, both as typed messages and as plain maps. Targets
 * can be read as they are or compared with the offer: the chosen entity must be a key of the
 * target map, and the entities in its responses must appear among the steps stored under that key.
 * An answer that fails this comparison is logged and then treated like a pass.
 */
#include "engine/pickers/answers.h"

#include <algorithm>

#include "foundation/json/json.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_targets.h"
#include "runtime/log.h"

namespace engine {
namespace {

bool offers(const TargetInformation* step, const EntityID& id) {
  const auto holds = [&](const std::vector<EntityID>& ids) { return std::ranges::count(ids, id) > 0; };
  if (auto* list = dynamic_cast<const EntityListTargetInformation*>(step)) return holds(list->validTargets);
  if (auto* weighted = dynamic_cast<const KnapsackEntityListTargetInformation*>(step)) {
    return weighted->validTargets.contains(id);
  }
  // A null step, or one that offers no entities, ends up here with a null `groups` and offers
  // nothing.
  auto* groups = dynamic_cast<const EntityGroupingTargetInformation*>(step);
  return groups && std::ranges::any_of(groups->validTargets, holds, &EntityGroupingTargetInformation::Grouping::items);
}

bool isOffered(const EntityIDTargetResponses& chosen, const TargetMap& offered) {
  const auto* steps = offered.Find(chosen.entityID);
  const auto inAnyStep = [&](const EntityID& id) {
    return std::ranges::any_of(*steps, [&](const auto& step) { return offers(step.get(), id); });
  };
  // `steps` must be tested first, because `inAnyStep` dereferences it. Responses that aren't
  // entity lists name no entities and pass, as does an empty list.
  return steps && std::ranges::all_of(chosen.targetResponses, [&](const auto& response) {
           const auto* list = dynamic_cast<const EntityListTargetResponse*>(response.get());
           return !list || std::ranges::all_of(list->entityList, inAnyStep);
         });
}

}  // namespace

std::shared_ptr<EntityIDTargetResponses> ChosenTargets(const Value& answer) {
  const auto targets = answer.AsObject<SelectionWithTargets>();
  return targets ? targets->selection : nullptr;
}

std::shared_ptr<EntityIDTargetResponses> ChosenTargets(const Value& answer, const TargetMap& offered) {
  const auto chosen = ChosenTargets(answer);
  // A selection without an entity is returned as it is; the lookup in `offered` isn't tried for
  // it.
  if (!chosen || !chosen->entityID || isOffered(*chosen, offered)) return chosen;
  LogError("An answer names what wasn't offered: {}", JSON::ToJSON(answer));
  return nullptr;
}

std::optional<int> ChosenNumber(const Value& answer) {
  if (const auto choice = answer.AsObject<GameCustomChoice>()) {
    // A missing selection differs from -1, which is a valid answer and is returned as a number.
    return choice->selection == GameCustomChoice::Missing ? std::nullopt : std::optional(choice->selection);
  }
  // Some answers have no class of their own. They are maps with the same structure as a message in JSON, such as
  // {"value": {"selection": 2}}.
  const auto member = [](const Value* value, std::string_view name) {
    const auto* members = value ? value->As<Value::Map>() : nullptr;
    return members ? members->Find(name) : nullptr;
  };
  // `member` accepts null, so a missing or differently shaped level simply leads to nullopt.
  const Value* selection = member(member(&answer, "value"), "selection");
  const int* number = selection ? selection->As<int>() : nullptr;
  return number ? std::optional(*number) : std::nullopt;
}

}  // namespace engine
