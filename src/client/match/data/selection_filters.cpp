/*
 * Applies a lesson's forced and filtered choices to the nodes of a question. For a forced choice,
 * AutoSelectIfNeeded() selects it in the node and then advances the root. For a filtered choice,
 * nothing is selected here; CanSelect() and CanCancel() only tell which of the player's actions
 * are allowed. Both groups of attributes are followed from construction on.
 */
#include "client/match/data/selection_filters.h"

#include "client/match/nodes/choice_roots.h"
#include "foundation/attributes/core_attributes.h"
#include "game/attributes.h"

namespace client::match {

// The attributes must be in the order of the members of Steering. The two steps have the same
// type, so swapping them would still compile.
SelectionFiltersData::SelectionFiltersData(const EntityComponent& entity)
    : forced{follow(entity.GetAttribute(CoreAttributes::ForceSelectionStepOne)),
             follow(entity.GetAttribute(CoreAttributes::ForceSelectionStepTwo)),
             follow(entity.GetAttribute(CoreAttributes::ForceIntChoice)),
             follow(entity.GetAttribute(CoreAttributes::ForceDone)),
             follow(entity.GetAttribute(KavonAttributes::ForcePricesChoice))},
      filtered{follow(entity.GetAttribute(CoreAttributes::FilterSelectionStepOne)),
               follow(entity.GetAttribute(CoreAttributes::FilterSelectionStepTwo)),
               follow(entity.GetAttribute(CoreAttributes::FilterIntChoice)),
               follow(entity.GetAttribute(CoreAttributes::FilterDone)),
               follow(entity.GetAttribute(KavonAttributes::FilterPricesChoice))},
      blockCamera(follow(entity.GetAttribute(KavonAttributes::ForceBlockCameraMove))) {}

bool SelectionFiltersData::AutoSelectActive() const { return forced.Active() || FilteredBlockCameraMove(); }

bool SelectionFiltersData::AutoSelectIfNeeded(SelectionNode& node) const {
  // A forced "done" needs no selection, so makeForcedChoice() is skipped and the question advances
  // as it is.
  if (!forced.IsDone() && !makeForcedChoice(node)) return false;
  node.Root().Advance();
  return true;
}

bool SelectionFiltersData::makeForcedChoice(SelectionNode& node) const {
  if (auto* entities = node.As<IEntityListSelection>()) {
    // With steps 12 and 30, the root selects 12 and the nodes below it 30. If only the second step
    // is set, the root selects 30 too.
    const EntityID entity = node.IsRoot() && forced.stepOne.Value() ? forced.stepOne.Value() : forced.stepTwo.Value();
    if (!entity) return false;
    entities->Select(entity);
  } else if (auto* numbers = node.As<ISingleIntegerChoice>(); numbers && forced.Number()) {
    numbers->Select(*forced.Number());
  } else if (auto* prices = node.As<EbblingPricesRequiredNode>(); prices && forced.Prices()) {
    prices->Select(*forced.Prices());
  } else {
    return false;
  }
  return true;
}

bool SelectionFiltersData::FiltersActive() const { return filtered.Active(); }

bool SelectionFiltersData::CanSelect(EntityID id, const SelectionNode& node) const {
  const EntityID wanted = node.As<IEntityListSelection>() ? FilteredEntity(node) : EntityID();
  return !MustAdvance() && (!wanted || id == wanted);
}

bool SelectionFiltersData::CanSelect(int number, const SelectionNode& node) const {
  // Without a filter, value_or() yields `number` itself, so any number passes. With a filter of 3,
  // only 3 does. Nodes that don't ask for a number ignore the filter.
  return !MustAdvance() && (!node.As<ISingleIntegerChoice>() || FilteredInt().value_or(number) == number);
}

bool SelectionFiltersData::CanCancel(const SelectionNode& node) const {
  // A lesson that sets FilterDone to false keeps the player from declining the question.
  if (!filtered.done.ValueOr(true) || FilteredInt()) return false;
  // If only filtered.stepOne is set, the player can cancel at the root, but not at the nodes below
  // it.
  return node.IsRoot() || !(forced.stepOne.Value() || filtered.stepOne.Value() || filtered.stepTwo.Value());
}

EntityID SelectionFiltersData::FilteredEntity(const SelectionNode& node) const {
  const EntityID wanted = node.IsRoot() ? filtered.stepOne.Value() : filtered.stepTwo.Value();
  return wanted ? wanted : EntityID();
}

}  // namespace client::match
