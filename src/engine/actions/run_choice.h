#pragma once

#include <vector>

#include "engine/actions/action.h"

// Actions that carry out what a player has chosen. They get the player's answer as `context->target`.
namespace engine {

class AbilityDefinition;

// Runs the ability that a player has chosen with SelectedAbility, with the targets that were chosen for it.
class RunAbility : public Action {
 public:
  // If `runCost` is true, the cost of the ability is paid before it runs. RunAbility doesn't check whether it can be
  // paid.
  RunAbility(bool runCost, Match& match) : Action(match), runCost(runCost) {}

  // The ability that was run. A caller may set a default here before the run. It is used if the player's answer
  // contains an ID that no entity of the match has.
  AbilityDefinition* selectedAbility = nullptr;

 private:
  Steps<ActionPtr> execute() override;

  bool runCost;
};

// Runs one of several actions, by the index of the button that was chosen.
class CustomChoiceActions : public Action {
 public:
  CustomChoiceActions(std::vector<ActionPtr> responses, Match& match)
      : Action(match), responses(std::move(responses)) {}

 private:
  Steps<ActionPtr> execute() override;

  std::vector<ActionPtr> responses;
};

}  // namespace engine
