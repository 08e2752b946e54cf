#pragma once

#include <vector>

#include "engine/actions/action.h"

// What runs when a player has chosen. The context is aimed at the answer.
namespace engine {

class AbilityDefinition;

// Runs the ability that was chosen with SelectedAbility, on what the player chose for it.
class RunAbility : public Action {
 public:
  // The cost is paid before the ability acts; nobody asks here whether it can be.
  RunAbility(bool runCost, Match& match) : Action(match), runCost(runCost) {}

  // The ability that was run. One that is set beforehand runs when the answer names nothing in the match.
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
