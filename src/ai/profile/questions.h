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

// What a question offers. Most have one entity in their target map, whose first step lists what there is to choose.
namespace ai {

// Empty for a question without a prompt.
std::string_view PromptOf(const SelectionMessage& question);

// The number that stands in the prompt for that placeholder, if any.
std::optional<int> NumberIn(const SelectionMessage& question, std::string_view placeholder);

// The first entity on offer, and its first step. Either may be none.
EntityID FirstSource(const SelectionWithTargetsRequired& question);
const TargetInformation* FirstStep(const SelectionWithTargetsRequired& question);
// The entities that a step offers, plain or by weight; none for a step of another kind.
std::vector<EntityID> TargetsOf(const TargetInformation* step);

// The targets of the first step that are of that class, in their order.
template <class T = Entity>
std::vector<T*> Candidates(const SelectionWithTargetsRequired& question, const Match& match) {
  return AsEntities<T>(TargetsOf(FirstStep(question)), match);
}

// How many of them the player must and may choose, or their weight; 1 for a step of another kind. A minimum of -1 means
// as many as the maximum.
int GetMin(const SelectionWithTargetsRequired& question);
int GetMax(const SelectionWithTargetsRequired& question);

// The abilities among the entities on offer, in their order.
std::vector<KavonAbilityDefinition*> OfferedAbilities(const SelectionWithTargetsRequired& question, const Match& match);
// Whether there is nothing else on offer.
bool IsAbilitySelection(const SelectionWithTargetsRequired& question, const Match& match);

// The indices of the buttons that aren't disabled.
std::vector<int> EnabledButtons(const ArchetypeCustomChoiceRequired& question);

// ---- Weighing the candidates

using WeightMap = std::vector<std::pair<Entity*, int>>;
using TargetScore = std::function<int(Entity& target)>;

// Each candidate with its score, in their order.
WeightMap GetWeightMap(const SelectionWithTargetsRequired& question, const Match& match, const TargetScore& score);
// The same for those of a class. One that gets no score is left out.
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
// By weight; chance decides between equals, without a draw from the match's generator.
WeightMap Ranked(WeightMap weights, Order order);

}  // namespace ai
