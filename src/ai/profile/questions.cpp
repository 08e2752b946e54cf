/*
 * Reads a question's prompt, targets and buttons without changing the question, and turns them
 * into plain values for the AI to choose from. Targets and limits come from the first step of the
 * first entry in the target map, and the dynamic type of that step, plain or weighted list,
 * decides how it is read. Ability checks go through all entries instead. Scored candidates can
 * then be passed to Ranked() for ordering.
 */
#include "ai/profile/questions.h"

#include <algorithm>

#include "foundation/util/shuffle.h"
#include "game/abilities/kavon_ability.h"
#include "game/attributes.h"

namespace ai {

std::string_view PromptOf(const SelectionMessage& question) {
  // The view doesn't own its characters, so don't keep it longer than the question.
  return question.prompt ? std::string_view(question.prompt->id) : std::string_view();
}

std::optional<int> NumberIn(const SelectionMessage& question, std::string_view placeholder) {
  if (!question.prompt) return std::nullopt;
  const TextVariables& variables = question.prompt->textVars;
  if (const int* number = variables.numberMap.Find(placeholder)) return *number;
  const Value* object = variables.varMap.Find(placeholder);
  const int* number = object ? object->As<int>() : nullptr;
  return number ? std::optional(*number) : std::nullopt;
}

EntityID FirstSource(const SelectionWithTargetsRequired& question) {
  return question.targetMap.empty() ? EntityID() : question.targetMap.begin()->first;
}

const TargetInformation* FirstStep(const SelectionWithTargetsRequired& question) {
  if (question.targetMap.empty()) return nullptr;
  const auto& steps = question.targetMap.begin()->second;
  return steps.empty() ? nullptr : steps.front().get();
}

std::vector<EntityID> TargetsOf(const TargetInformation* step) {
  // A cast of a null step gives null, so null needs no check of its own and ends in the empty
  // list.
  if (const auto* list = dynamic_cast<const EntityListTargetInformation*>(step)) return list->validTargets;
  std::vector<EntityID> targets;
  if (const auto* weighted = dynamic_cast<const KnapsackEntityListTargetInformation*>(step)) {
    for (const auto& [id, weight] : weighted->validTargets) targets.push_back(id);
  }
  return targets;
}

int GetMin(const SelectionWithTargetsRequired& question) {
  const auto* list = dynamic_cast<const EntityListTargetInformation*>(FirstStep(question));
  // A weighted step has no separate minimum: with a target weight of 5, GetMin() and GetMax() both
  // return 5.
  return list ? list->minimumToSelect : GetMax(question);
}

int GetMax(const SelectionWithTargetsRequired& question) {
  const TargetInformation* step = FirstStep(question);
  if (const auto* list = dynamic_cast<const EntityListTargetInformation*>(step)) return list->numberToSelect;
  const auto* weighted = dynamic_cast<const KnapsackEntityListTargetInformation*>(step);
  return weighted ? weighted->targetWeight : 1;
}

std::vector<KavonAbilityDefinition*> OfferedAbilities(const SelectionWithTargetsRequired& question,
                                                      const Match& match) {
  std::vector<KavonAbilityDefinition*> offered;
  for (const auto& [id, steps] : question.targetMap) {
    if (auto* ability = dynamic_cast<KavonAbilityDefinition*>(match.entities.at(id))) offered.push_back(ability);
  }
  return offered;
}

bool IsAbilitySelection(const SelectionWithTargetsRequired& question, const Match& match) {
  // An empty target map also gives true, because 0 equals 0.
  return OfferedAbilities(question, match).size() == question.targetMap.size();
}

std::vector<int> EnabledButtons(const ArchetypeCustomChoiceRequired& question) {
  std::vector<int> enabled;
  for (int index = 0; index < std::ssize(question.buttons); ++index) {
    // A button without the attribute counts as enabled. The results are positions in `buttons`: if
    // only the middle one of three is disabled, they are 0 and 2.
    if (!question.buttons[index]->GetAttributeValue(KavonAttributes::Disabled, false)) enabled.push_back(index);
  }
  return enabled;
}

WeightMap GetWeightMap(const SelectionWithTargetsRequired& question, const Match& match, const TargetScore& score) {
  // An int score always fills the optional, so even a candidate with score 0 stays in.
  return GetWeightMapOption<Entity>(question, match, score);
}

WeightMap Ranked(WeightMap weights, Order order) {
  // The stable sort keeps the shuffled order of equal weights. Without the shuffle, ties would
  // always go to the entry offered first.
  Shuffle(weights);
  std::ranges::stable_sort(weights, [&](const auto& a, const auto& b) {
    return order == Order::LowestFirst ? a.second < b.second : a.second > b.second;
  });
  return weights;
}

}  // namespace ai
