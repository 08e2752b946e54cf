/*
 * Lets the player go back and forth between choosing a source and choosing its targets. The
 * targets are stored in one node per source, and the root only remembers which source is being
 * worked on. Whether a source is finished isn't stored but asked of its node each time, and this
 * decides what is offered, what counts as chosen and what goes into the answer. If no source has
 * targets, a single step with one Picks list replaces all this.
 */
#include "client/match/nodes/multiple_selection.h"

#include <algorithm>
#include <stdexcept>

namespace client::match {

std::vector<EntityID> MultipleTargetInformationNode::AvailableSelections() const {
  std::vector<EntityID> available;
  if (count() >= MaxToSelect()) return available;
  for (const TargetInfo& target : info.targets) {
    if (!selected.contains(target.entity)) available.push_back(target.entity);
  }
  return available;
}

void MultipleTargetInformationNode::Select(EntityID entity) {
  // Also refuses an entity that is already chosen once the limit is reached. Below the limit,
  // choosing it again changes nothing, because the set holds it once.
  if (count() >= MaxToSelect()) throw std::logic_error("Attempted to select more entities than are valid.");
  selected.insert(entity);
}

int MultipleTargetInformationNode::MaxToSelect() const {
  // With -1, MinToSelect() equals this value, so all targets are required: 4 targets give 4 for
  // both. With a number of 2, one target is enough and two are the limit.
  return info.numberToSelect == -1 ? static_cast<int>(info.targets.size()) : info.numberToSelect;
}

MultipleSelectionWithTargetsNode::MultipleSelectionWithTargetsNode(
    std::shared_ptr<const MultipleSelectionWithTargetsRequired> request, IAnswerWriter& writer)
    : RootFor(std::move(request), writer) {
  for (const auto& [source, info] : message.targetMap) {
    targetSelections[source] = adopt(std::make_unique<MultipleTargetInformationNode>(info, *this));
  }
}

std::vector<EntityID> MultipleSelectionWithTargetsNode::sources(bool finished) const {
  std::vector<EntityID> found;
  for (const auto& [source, node] : targetSelections) {
    // A source is finished as soon as it has its minimum of targets, even if more could be chosen.
    if (node->MayAdvance() == finished) found.push_back(source);
  }
  return found;
}

std::vector<EntityID> MultipleSelectionWithTargetsNode::AvailableSelections() const {
  return selectedEntity ? std::vector<EntityID>() : sources(false);
}

std::vector<EntityID> MultipleSelectionWithTargetsNode::PreviousSelections() const {
  return selectedEntity ? std::vector{selectedEntity} : sources(true);
}

void MultipleSelectionWithTargetsNode::Select(EntityID source) {
  // This refuses a finished source until Unselect() has removed its targets, and any source while
  // another one is chosen.
  if (!std::ranges::count(AvailableSelections(), source)) RefuseSelect();
  selectedEntity = source;
}

void MultipleSelectionWithTargetsNode::Unselect(EntityID source) {
  if (!std::ranges::count(PreviousSelections(), source)) RefuseUnselect();
  if (source == selectedEntity) {
    clearState();
  } else {
    // Reached only while no source is chosen, since PreviousSelections() otherwise holds just that
    // one. The targets belong to the source's node, so clearing selectedEntity wouldn't remove
    // them.
    PeekNode(source)->Cancelled();
  }
}

bool MultipleSelectionWithTargetsNode::MayAdvance() const {
  const std::vector<EntityID> finished = sources(true);
  const auto isFinished = [&](const EntityID& source) { return std::ranges::count(finished, source) > 0; };
  // A chosen source leads on to its targets, so it may advance even if forced sources are
  // unfinished. Without one, advancing ends the question, so every forced source must be finished.
  return selectedEntity || std::ranges::all_of(message.forcedTargets, isFinished);
}

Value MultipleSelectionWithTargetsNode::getResponseMessage() const {
  OrderedMap<EntityID, std::vector<EntityID>> targets;
  // Unfinished sources are left out together with the targets they already have, such as one of
  // three if all three are required.
  for (const EntityID& source : sources(true)) targets[source] = targetSelections.at(source)->PreviousSelections();
  return Outgoing::MultipleSelectionWithTargets(message, targets);
}

MultipleSimultaneousSelectionsNode::MultipleSimultaneousSelectionsNode(
    std::shared_ptr<const MultipleSelectionWithTargetsRequired> request, IAnswerWriter& writer)
    : RootFor(std::move(request), writer), sources([this] {
        // Reads message, which the base class has already set, because request has been moved from
        // by now.
        std::vector<EntityID> offered;
        for (const auto& [source, info] : message.targetMap) offered.push_back(source);
        return offered;
      }()) {}

bool MultipleSimultaneousSelectionsNode::MayAdvance() const {
  // Reaching MinToSelect() isn't enough: if A is forced and only B is chosen, the count of 1 fits,
  // but A is missing.
  return std::ranges::all_of(message.forcedTargets,
                             [&](EntityID source) { return std::ranges::count(sources.Chosen(), source) > 0; });
}

std::shared_ptr<RootSelection> MakeMultipleSelection(
    std::shared_ptr<const MultipleSelectionWithTargetsRequired> request, IAnswerWriter& writer) {
  const auto hasTargets = [](const auto& each) { return !each.second.targets.empty(); };
  // One source with targets is enough for the two-step form, even if the others have none. An
  // empty map gets that form, too.
  if (request->targetMap.empty() || std::ranges::any_of(request->targetMap, hasTargets))
    return std::make_shared<MultipleSelectionWithTargetsNode>(std::move(request), writer);
  return std::make_shared<MultipleSimultaneousSelectionsNode>(std::move(request), writer);
}

}  // namespace client::match
