#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <vector>

#include "engine/entities/ability.h"
#include "engine/pickers/target_picker.h"
#include "foundation/messages/selection_answers.h"

namespace engine {

// Lets a player choose one of several abilities, and then the targets that this ability asks for. The answer adds one
// element to `targets`. It contains the ability and what was chosen in each of its steps.
class SelectedAbility : public TargetPicker<std::shared_ptr<EntityIDTargetResponses>> {
 public:
  template <std::derived_from<AbilityDefinition> T>
  SelectedAbility(const std::vector<T*>& abilities, Match& match)
      : TargetPicker(match), abilities(abilities.begin(), abilities.end()) {}

  // Sent with the question.
  Value::Map parameters;

  Steps<ActionPtr> PickTargets() override;
  std::vector<std::shared_ptr<EntityIDTargetResponses>> ParseResponse(const Value& answer) override;

 private:
  std::vector<AbilityDefinition*> abilities;
  TargetMap offered;
};

}  // namespace engine
