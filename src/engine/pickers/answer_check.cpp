#include "engine/pickers/answer_check.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "foundation/messages/selection_answers.h"

namespace engine {
namespace {

// The answer of a player who declines to choose a button or a number.
constexpr int declined = -1;

template <class... Args>
void require(bool holds, fmt::format_string<Args...> otherwise, Args&&... args) {
  if (!holds) throw std::invalid_argument(fmt::format(otherwise, std::forward<Args>(args)...));
}

void checkNumber(int number, int least, std::ptrdiff_t most) {
  require(number >= least && number <= most, "The choice must lie between {} and {}.", least, most);
}

// Returns the entities of a response. Each of them must be on offer, and may be chosen only once.
std::vector<EntityID> checkEntities(const TargetResponse* response, const auto& isOffered) {
  if (!response) return {};
  const auto* list = dynamic_cast<const EntityListTargetResponse*>(response);
  require(list, "A step that offers entities takes an EntityListTargetResponse.");
  for (const EntityID& id : list->entityList) {
    require(isOffered(id), "{} is not among the targets.", id.ToString());
    require(std::ranges::count(list->entityList, id) == 1, "{} is chosen twice.", id.ToString());
  }
  return list->entityList;
}

void checkWeight(const KnapsackEntityListTargetInformation& step, const std::vector<EntityID>& chosen) {
  if (step.knapsackSelectionMode != KnapsackSelectionMode::AsMuchAsPossibleButNoMoreThan) return;
  int left = step.targetWeight;
  for (const EntityID& id : chosen) left -= step.validTargets.at(id);
  require(left >= 0, "The targets may weigh {} at most.", step.targetWeight);
  for (const auto& [id, weight] : step.validTargets) {
    const bool stillFits = weight > 0 && weight <= left && std::ranges::count(chosen, id) == 0;
    require(!step.forced || !stillFits, "As many targets must be chosen as fit into a weight of {}.",
            step.targetWeight);
  }
}

// Checks the response to one step. `response` is null if the player has skipped the step. `forced` says whether the
// player must answer the question as a whole. If not, any step may be skipped, even if the step itself is marked as
// forced. A step that offers buttons may always be skipped.
void checkStep(const TargetInformation& step, const TargetResponse* response, bool forced) {
  if (const auto* list = dynamic_cast<const EntityListTargetInformation*>(&step)) {
    const auto chosen = std::ssize(
        checkEntities(response, [&](const EntityID& id) { return std::ranges::count(list->validTargets, id) > 0; }));
    const auto least = std::min<std::ptrdiff_t>(
        list->minimumToSelect < 0 ? list->numberToSelect : list->minimumToSelect, std::ssize(list->validTargets));
    require(chosen <= list->numberToSelect, "At most {} of the targets may be chosen.", list->numberToSelect);
    require(chosen >= least || !list->forced || (chosen == 0 && !forced), "At least {} of the targets must be chosen.",
            least);
  } else if (const auto* weighted = dynamic_cast<const KnapsackEntityListTargetInformation*>(&step)) {
    const auto chosen =
        checkEntities(response, [&](const EntityID& id) { return weighted->validTargets.contains(id); });
    if (forced || !chosen.empty()) checkWeight(*weighted, chosen);
  } else if (const auto* buttons = dynamic_cast<const CustomChoiceTargetInformation*>(&step); buttons && response) {
    const auto* button = dynamic_cast<const IntTargetResponse*>(response);
    require(button, "A step that offers buttons takes an IntTargetResponse.");
    checkNumber(button->amount, 0, std::ssize(buttons->choices) - 1);
  }
}

void checkSteps(const std::vector<std::shared_ptr<TargetInformation>>& steps, const TargetResponses& responses,
                bool forced) {
  require(std::ranges::count(responses, nullptr) == 0, "A response is null.");
  auto next = responses.begin();
  for (const std::shared_ptr<TargetInformation>& step : steps) {
    if (step->selected) checkStep(*step, next == responses.end() ? nullptr : (next++)->get(), forced);
  }
  // Responses beyond the last step must be empty, because an ability might read them.
  for (; next != responses.end(); ++next) checkEntities(next->get(), [](const EntityID&) { return false; });
}

void checkTargets(const SelectionWithTargetsRequired& question, const Value& message) {
  const auto answer = message.AsObject<SelectionWithTargets>();
  require(answer != nullptr, "This question takes a SelectionWithTargets.");
  // With `ignoreFirst` and a single entity on offer, the player doesn't choose that entity, but begins with the steps
  // after this choice. These can't be skipped by declining an earlier choice, so the question counts as forced.
  const bool isOnlySteps = question.ignoreFirst && question.targetMap.size() == 1;
  const bool forced = question.forced || isOnlySteps;
  if (!answer->selection) {
    require(!question.forced || question.targetMap.empty(), "This choice is forced.");
    if (isOnlySteps) checkSteps(question.targetMap.begin()->second, {}, forced);
    return;
  }

  const auto* steps = question.targetMap.Find(answer->selection->entityID);
  require(steps, "{} is not on offer.", answer->selection->entityID.ToString());
  checkSteps(*steps, answer->selection->targetResponses, forced);
}

void checkChoice(const Value& message, int least, std::ptrdiff_t most, bool forced) {
  const auto answer = message.AsObject<GameCustomChoice>();
  require(answer != nullptr, "This question takes a GameCustomChoice.");
  require(answer->selection != GameCustomChoice::Missing, "The answer has no \"selection\".");
  if (answer->selection != declined || forced) checkNumber(answer->selection, least, most);
}

}  // namespace

void CheckAnswer(const SelectionMessage& question, const Value& answer) {
  const auto counted = answer.AsObject<ISelectionCounter>();
  require(counted != nullptr, "This message is no answer.");
  require(counted->GetCounter() == question.counter, "Question {} is not open, but question {}.", counted->GetCounter(),
          question.counter);

  if (const auto* targets = dynamic_cast<const SelectionWithTargetsRequired*>(&question)) {
    checkTargets(*targets, answer);
  } else if (const auto* texts = dynamic_cast<const CustomChoiceRequired*>(&question)) {
    checkChoice(answer, 0, std::ssize(texts->buttons) - 1, /*forced=*/true);
  } else if (const auto* cards = dynamic_cast<const ArchetypeCustomChoiceRequired*>(&question)) {
    checkChoice(answer, 0, std::ssize(cards->buttons) - 1, cards->forced.value_or(false));
  } else if (const auto* number = dynamic_cast<const IntChoiceRequired*>(&question)) {
    checkChoice(answer, number->min, number->amount, number->forced);
  }
}

}  // namespace engine
