#include "engine/pickers/answers.h"

#include "foundation/messages/selection_answers.h"

namespace engine {

std::shared_ptr<EntityIDTargetResponses> ChosenTargets(const Value& answer) {
  const auto targets = answer.AsObject<SelectionWithTargets>();
  return targets ? targets->selection : nullptr;
}

std::optional<int> ChosenNumber(const Value& answer) {
  if (const auto choice = answer.AsObject<GameCustomChoice>()) return choice->selection;
  // A message as a map: {"value": {"selection": 2}}.
  const auto member = [](const Value* value, std::string_view name) {
    const auto* members = value ? value->As<Value::Map>() : nullptr;
    return members ? members->Find(name) : nullptr;
  };
  const Value* selection = member(member(&answer, "value"), "selection");
  const int* number = selection ? selection->As<int>() : nullptr;
  return number ? std::optional(*number) : std::nullopt;
}

}  // namespace engine
