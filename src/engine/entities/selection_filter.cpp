/*
 * Finds the filter that applies to a question, and builds the attributes with which filters
 * describe a choice. The step functions go through the question's targets in order and stop at the
 * first entity that passes; the others wrap a number or a flag. A result holds one attribute at
 * most. The "Force" and "Filter" versions of a step share one search and differ only in the
 * attribute that they set.
 */
#include "engine/entities/selection_filter.h"

#include <algorithm>

#include "engine/entities/entity.h"
#include "engine/match/match.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/selection_request.h"
#include "foundation/util/sequences.h"

namespace engine {
namespace {

template <class V, class T>
MutableAttributes only(const AttributeDefinition<V>& definition, T value) {
  MutableAttributes attributes;
  attributes.SetAttribute(definition, value);
  return attributes;
}

// The order of the list decides: if two filters are valid for a question, the earlier one wins.
// The list keeps ownership, so the result may only be used while the filter exists.
const SelectionFilter* firstValid(const std::vector<std::shared_ptr<SelectionFilter>>& filters,
                                  const SelectionMessage& question) {
  const auto found = std::ranges::find_if(filters, [&](const auto& filter) { return filter->IsValid(question); });
  return found == filters.end() ? nullptr : found->get();
}

using StepAttribute = AttributeDefinition<EntityID>;

// Looks only at the entities that are the keys of the target map. Their own targets are left to
// stepTwo().
MutableAttributes stepOne(const StepAttribute& attribute, const SelectionMessage& question, const Match& match,
                          const PlayerSelectionFiltering::EntityFilter& filter) {
  if (const auto* selection = dynamic_cast<const SelectionWithTargetsRequired*>(&question)) {
    for (const auto& [id, steps] : selection->targetMap) {
      if (filter(*match.entities.at(id))) return only(attribute, id);
    }
  }
  return {};
}

// Searches the targets of each entity that passes `selectionOne`. For example, if A offers X and
// Y, B offers Z, `selectionOne` accepts only B and `selectionTwo` accepts X and Z, the result is
// Z. It names the target alone, not the entity B that it belongs to.
MutableAttributes stepTwo(const StepAttribute& attribute, const SelectionMessage& question, const Match& match,
                          const PlayerSelectionFiltering::EntityFilter& selectionOne,
                          const PlayerSelectionFiltering::EntityFilter& selectionTwo) {
  if (const auto* selection = dynamic_cast<const SelectionWithTargetsRequired*>(&question)) {
    for (const auto& [id, steps] : selection->targetMap) {
      // An entity without steps has no targets, and steps.front() below needs at least one step.
      if (!selectionOne(*match.entities.at(id)) || steps.empty()) continue;
      // Only the first step is searched; targets of later steps are not considered.
      for (const EntityID& target : dynamic_cast<const EntityListTargetInformation&>(*steps.front()).validTargets) {
        if (selectionTwo(*match.entities.at(target))) return only(attribute, target);
      }
    }
  }
  return {};
}

}  // namespace

const SelectionFilter* PlayerSelectionFiltering::GetValidSelectionFilter(const SelectionMessage& question) const {
  return firstValid(filters, question);
}

const SelectionFilter* PlayerSelectionFiltering::GetValidAISelectionFilter(const SelectionMessage& question) const {
  return firstValid(aiFilters, question);
}

MutableAttributes PlayerSelectionFiltering::ForceSelectionStepOne(const SelectionMessage& question,
                                                                  const EntityFilter& filter) const {
  return stepOne(CoreAttributes::ForceSelectionStepOne, question, match, filter);
}

MutableAttributes PlayerSelectionFiltering::FilterSelectionStepOne(const SelectionMessage& question,
                                                                   const EntityFilter& filter) const {
  return stepOne(CoreAttributes::FilterSelectionStepOne, question, match, filter);
}

MutableAttributes PlayerSelectionFiltering::ForceSelectionStepTwo(const SelectionMessage& question,
                                                                  const EntityFilter& selectionOne,
                                                                  const EntityFilter& selectionTwo) const {
  return stepTwo(CoreAttributes::ForceSelectionStepTwo, question, match, selectionOne, selectionTwo);
}

MutableAttributes PlayerSelectionFiltering::FilterSelectionStepTwo(const SelectionMessage& question,
                                                                   const EntityFilter& selectionOne,
                                                                   const EntityFilter& selectionTwo) const {
  return stepTwo(CoreAttributes::FilterSelectionStepTwo, question, match, selectionOne, selectionTwo);
}

// The number isn't compared with any question, so the caller must pass one that is on offer.
MutableAttributes PlayerSelectionFiltering::ForceIntChoice(int choice) {
  return only(CoreAttributes::ForceIntChoice, choice);
}

MutableAttributes PlayerSelectionFiltering::FilterIntChoice(int choice) {
  return only(CoreAttributes::FilterIntChoice, choice);
}

MutableAttributes PlayerSelectionFiltering::FilterCustomChoice(const SelectionMessage& question,
                                                               std::string_view choice) {
  const auto* buttons = dynamic_cast<const CustomChoiceRequired*>(&question);
  if (!buttons) return {};
  // The choice is described by the button's position, not its id: with the buttons "Yes" and "No",
  // the choice "No" gives index 1, and so `FilterIntChoice` is 1. A negative index means that no
  // button has this id.
  const int index = FirstIndexOf(buttons->buttons, [&](const auto& button) { return button->id == choice; });
  return index < 0 ? MutableAttributes() : FilterIntChoice(index);
}

MutableAttributes PlayerSelectionFiltering::DoneSelection() { return only(CoreAttributes::FilterDone, true); }

MutableAttributes PlayerSelectionFiltering::ForceDoneSelection() { return only(CoreAttributes::ForceDone, true); }

}  // namespace engine
