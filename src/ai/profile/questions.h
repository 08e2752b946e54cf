#pragma once

#include <functional>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "ai/ai.h"
#include "engine/match/match.h"
#include "foundation/messages/selection_request.h"

namespace game {
class KavonAbilityDefinition;
}

// Functions that read what a question offers. A question has a target map: the entities to choose from, each with a
// list of further choices, called steps. Most questions have only one entity in this map. In that case, the entity's
// first step lists the candidates.
namespace ai {

// Returns the ID of the question's prompt, or an empty text if it has no prompt.
std::string_view PromptOf(const SelectionMessage& question);

// Returns the number that the prompt shows in place of a placeholder such as "[X]", if any.
std::optional<int> NumberIn(const SelectionMessage& question, std::string_view placeholder);

// Returns the first entity on offer, or an empty ID if there is none.
EntityID FirstSource(const SelectionWithTargetsRequired& question);
// Returns the first further choice (step) for the first entity on offer, or null if there is none.
const TargetInformation* FirstStep(const SelectionWithTargetsRequired& question);
// Returns the entities that a step offers, with or without weights. Returns an empty list if `step` is null or doesn't
// offer a list of entities.
std::vector<EntityID> TargetsOf(const TargetInformation* step);

// Returns the targets of the first step that have the class T, in their order.
template <class T = Entity>
std::vector<T*> Candidates(const SelectionWithTargetsRequired& question, const Match& match) {
  return AsEntities<T>(TargetsOf(FirstStep(question)), match);
}

// Returns how many candidates the player must choose, or their total weight if they have weights. -1 means as many as
// GetMax(). Returns 1 if FirstStep() doesn't offer a list of entities.
int GetMin(const SelectionWithTargetsRequired& question);
// Returns how many candidates the player may choose, or their total weight if they have weights. Returns 1 if
// FirstStep() doesn't offer a list of entities.
int GetMax(const SelectionWithTargetsRequired& question);

// The abilities among the entities on offer, in their order.
std::vector<KavonAbilityDefinition*> OfferedAbilities(const SelectionWithTargetsRequired& question, const Match& match);
// Returns whether all entities on offer are abilities.
bool IsAbilitySelection(const SelectionWithTargetsRequired& question, const Match& match);

// The indices of the buttons that aren't disabled.
std::vector<int> EnabledButtons(const ArchetypeCustomChoiceRequired& question);

// ---- Weighing the candidates

using WeightMap = std::vector<std::pair<Entity*, int>>;
using TargetScore = std::function<int(Entity& target)>;

// Returns each candidate with its score, in the order of the question.
WeightMap GetWeightMap(const SelectionWithTargetsRequired& question, const Match& match, const TargetScore& score);
// Like GetWeightMap(), but only with candidates of the class T. Leaves out those for which `score` returns nullopt.
template <class T>
WeightMap GetWeightMapOption(const SelectionWithTargetsRequired& question, const Match& match,
                             const std::function<std::optional<int>(T& target)>& score) {
  WeightMap weights;
  for (T* target : Candidates<T>(question, match)) {
    if (const std::optional<int> weight = score(*target)) weights.emplace_back(target, *weight);
  }
  return weights;
}

enum class Order { LowestFirst, HighestFirst };
// Sorts the entries by weight. Chance decides between equal ones, but without drawing from the match's generator.
WeightMap Ranked(WeightMap weights, Order order);

}  // namespace ai
