/*
 * Turns steering attributes into a finished answer, so that a profile doesn't have to weigh the
 * question. PredeterminedAnswer() obtains the attributes from a selection filter or from the
 * intervention against a leader, then hands them to the helper for that kind of question. The
 * helper builds the answering message, or returns a null value if the attributes don't yield one.
 * No state is kept between calls.
 */
#include "ai/profile/predetermined.h"

#include <algorithm>

#include "ai/anti_leader/anti_leader.h"
#include "ai/profile/ai_profile.h"
#include "engine/entities/selection_filter.h"
#include "foundation/attributes/core_attributes.h"
#include "game/attributes.h"
#include "game/records/game_messages.h"

// A lesson's "Filter..." attribute leaves a person only one choice, and a "Force..." attribute makes the choice. For a
// computer player, both mean the same.
namespace ai {
namespace {

using namespace CoreAttributes;

// Returns the value of the attribute `filter`, or that of `force` if the first is unset.
template <class V>
ContentOf<V> either(const ReadOnlyAttributes& steering, const AttributeDefinition<V>& filter,
                    const AttributeDefinition<V>& force, const ContentOf<V>& unset) {
  // The value `unset` doubles as the mark for a missing attribute, so a filter that is explicitly
  // set to it still gives way to `force`. If both are set, `filter` wins.
  ContentOf<V> value = steering.GetAttributeValue(filter, unset);
  return value == unset ? steering.GetAttributeValue(force, unset) : value;
}

// FilterDone or ForceDone comes first and overrides the steps. Then a target named for step two
// decides, and without one the target is looked up in the question.
Value answerTargets(const SelectionWithTargetsRequired& question, const ReadOnlyAttributes& steering) {
  const auto answer = [&](const EntityID& source, const EntityID& target) {
    TargetResponses responses;
    // An empty target adds no response. With an empty source as well, this is the answer that ends
    // the choice.
    if (target) responses.push_back(Make<EntityListTargetResponse>(std::vector{target}));
    return Make<SelectionWithTargets>(question, source, std::move(responses));
  };
  if (either(steering, FilterDone, ForceDone, false)) return answer({}, {});

  const EntityID stepOne = either(steering, FilterSelectionStepOne, ForceSelectionStepOne, {});
  const EntityID stepTwo = either(steering, FilterSelectionStepTwo, ForceSelectionStepTwo, {});
  // If the question ignores its first step, the source is taken from the question and not from the
  // attributes.
  if (stepTwo) return answer(question.ignoreFirst ? FirstSource(question) : stepOne, stepTwo);

  // Finds nothing if step one is unset or not on offer, and the player then stays free to choose.
  const auto* steps = question.targetMap.Find(stepOne);
  if (!steps) return {};
  // An entity without further steps is a complete answer by itself.
  if (steps->empty()) return answer(stepOne, {});
  const std::vector<EntityID> targets = TargetsOf(steps->front().get());
  if (targets.empty()) return {};
  // The attributes name no target here, so the first one of the first step is taken.
  return answer(stepOne, targets.front());
}

Value answerPrices(const EbblingPricesRequired& question, const ReadOnlyAttributes& steering) {
  EbblingPrices prices = either(steering, KavonAttributes::FilterPricesChoice, KavonAttributes::ForcePricesChoice, {});
  if (prices.empty()) return {};
  return Make<ChosenEbblingPrices>(question.gameID, std::move(prices), question.counter);
}

Value answerNumber(const SelectionMessage& question, const ReadOnlyAttributes& steering) {
  constexpr int unset = -1;
  int number = either(steering, FilterIntChoice, ForceIntChoice, unset);
  if (number == unset) return {};
  if (const auto* range = dynamic_cast<const IntChoiceRequired*>(&question)) {
    // Lowers a number that is too high: 7 becomes 5 if the amount is 5.
    number = std::min(number, range->amount);
  } else if (dynamic_cast<const ArchetypeCustomChoiceRequired*>(&question)) {
    // The answer -1 chooses no button. The attribute has to be -2 for this, because -1 means that it is unset.
    number = std::max(number, -1);
  } else {
    return {};
  }
  return Make<GameCustomChoice>(question.gameID, number, question.counter);
}

}  // namespace

Value PredeterminedAnswer(AIProfile& profile, const SelectionMessage& question) {
  // A valid filter takes precedence, even if its attributes turn out empty: the intervention is
  // looked up only when there is no filter at all.
  const SelectionFilter* filter = profile.kavonMatch.playerSelectionFilter->GetValidAISelectionFilter(question);
  const MutableAttributes steering = filter
                                         ? filter->GetAttributes(question)
                                         : AntiLeaderUtils::GetBestInterventionSelectionFilterAttrs(profile, question);
  if (steering.empty()) return {};
  if (const auto* targets = dynamic_cast<const SelectionWithTargetsRequired*>(&question)) {
    return answerTargets(*targets, steering);
  }
  if (const auto* prices = dynamic_cast<const EbblingPricesRequired*>(&question))
    return answerPrices(*prices, steering);
  return answerNumber(question, steering);
}

}  // namespace ai
