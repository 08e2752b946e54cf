/*
 * Keeps lists of input actions and picks the one to run for an input. Best() can be chained: the
 * winner from one list goes in as `best` for another, so the highest priority of both wins.
 * RegisterInput() raises priorities before it adds an action to its own list.
 */
#include "client/ui/navigation/input_action.h"

#include <algorithm>
#include <utility>

#include "platform/scene/scene_json.h"

namespace client::ui {

std::vector<std::string> InputAction::InputIds() const {
  std::vector<std::string> ids{InputId};
  ids.insert(ids.end(), AdditionalInputIds.begin(), AdditionalInputIds.end());
  return ids;
}

bool InputAction::Answers(std::string_view inputId) const {
  return InputId == inputId || std::ranges::count(AdditionalInputIds, inputId) > 0;
}

Subscription InputActions::Add(InputActionPtr action) {
  std::erase_if(actions, [](const auto& each) { return each.expired(); });
  // The list only has a weak pointer to this extra shared_ptr, so the action drops out with its
  // Subscription, even if somebody else still owns the action.
  auto held = std::make_shared<InputActionPtr>(std::move(action));
  actions.push_back(held);
  return held;
}

InputActionPtr InputActions::Best(std::string_view inputId, std::string_view moduleType, InputActionPtr best) const {
  for (const auto& each : actions) {
    const auto held = each.lock();
    if (!held) continue;
    const InputActionPtr& action = *held;
    // On equal priority, `best` stays, so the earlier action wins.
    if (action->Answers(inputId) && action->inputModuleType == moduleType &&
        (!best || action->PriorityNum > best->PriorityNum))
      best = action;
  }
  return best;
}

Subscription GlobalInputDispatcher::RegisterInput(InputActionPtr action) {
  for (std::string& id : action->InputIds()) {
    if (std::ranges::count(knownIds, id) > 0) continue;
    knownIds.push_back(std::move(id));
    // This happens once per new id: an action at 100 that brings two new ids ends at 2100.
    action->PriorityNum += GlobalInputPriorityOffset;
  }
  return actions.Add(std::move(action));
}

DESCRIBE_RECORD(InputAction, void, MEMBER(InputId, "inputId"), MEMBER(AdditionalInputIds, "additionalInputIds"),
                MEMBER(Action, "action"), MEMBER(PriorityNum, "priority"), MEMBER(inputModuleType, "inputModuleType"))
DESCRIBE_RECORD(GlobalInputDispatcher, void)

}  // namespace client::ui
