/*
 * Implements the later steps in which entities are chosen from a list, by weight or in whole
 * groups. In each of them, a Picks object holds the state, and getResponse() turns its chosen
 * items into an entity list in the order of choice. The limits are applied on top of it:
 * AvailableSelections() narrows what is offered, and satisfied() judges whether the choice made so
 * far is enough.
 */
#include "client/match/nodes/entity_target_nodes.h"

#include <iterator>

namespace client::match {
namespace {

std::vector<EntityID> weighedEntities(const KnapsackEntityListTargetInformation& info) {
  std::vector<EntityID> entities;
  for (const auto& [entity, weight] : info.validTargets) entities.push_back(entity);
  return entities;
}

std::vector<const EntityGroupingTargetNode::Grouping*> groupingsOf(const EntityGroupingTargetInformation& info) {
  std::vector<const EntityGroupingTargetNode::Grouping*> groupings;
  // Must bind by reference, because the addresses are kept, and Picks finds a grouping by its
  // address.
  for (const auto& grouping : info.validTargets) groupings.push_back(&grouping);
  return groupings;
}

}  // namespace

std::shared_ptr<TargetResponse> EntityStep::getResponse() const {
  return std::make_shared<EntityListTargetResponse>(picks.Chosen());
}

std::vector<EntityID> EntityListTargetNode::AvailableSelections() const {
  const bool isFull = info.numberToSelect != -1 && std::ssize(picks.Chosen()) >= info.numberToSelect;
  return isFull ? std::vector<EntityID>() : picks.Rest();
}

int EntityListTargetNode::MinToSelect() const {
  if (info.minimumToSelect != -1) return info.minimumToSelect;
  // Without an explicit minimum, the full number is required, or everything if fewer are offered:
  // 3 targets and a number of 5 give 3. If the number is -1 as well, the result is -1, which an
  // empty choice already meets.
  return std::min(static_cast<int>(info.validTargets.size()), info.numberToSelect);
}

KnapsackEntityListTargetNode::KnapsackEntityListTargetNode(const KnapsackEntityListTargetInformation& info,
                                                           const Place& place)
    : EntityStep(info, place, weighedEntities(info), info.hintTargetMap), info(info) {}

int KnapsackEntityListTargetNode::CurrentlySelectedWeight() const {
  int sum = 0;
  for (const EntityID& entity : picks.Chosen()) sum += Weights().at(entity);
  return sum;
}

// Returns whether a change of the total weight by `change` brings it closer to the target without passing it.
bool KnapsackEntityListTargetNode::bringsCloser(int change) const {
  // Negative if the total is above the target. With target 10 and total 7, 3 is missing, so a
  // weight of 3 fits, but 4 or 0 doesn't. In the other mode, target 4 and total 7 give -3, so -3
  // fits, but -4 doesn't.
  const int missing = info.targetWeight - CurrentlySelectedWeight();
  return info.knapsackSelectionMode == KnapsackSelectionMode::AsMuchAsPossibleButNoMoreThan
             ? change > 0 && change <= missing
             : change < 0 && change >= missing;
}

std::vector<EntityID> KnapsackEntityListTargetNode::AvailableSelections() const {
  std::vector<EntityID> fitting;
  std::ranges::copy_if(picks.Rest(), std::back_inserter(fitting),
                       [&](const EntityID& entity) { return bringsCloser(Weights().at(entity)); });
  return fitting;
}

bool KnapsackEntityListTargetNode::satisfied() const {
  // Choosing nothing is enough if the step isn't forced, even though some entities would still
  // fit.
  if (!info.forced && picks.Chosen().empty()) return true;
  // Removing an entity can help when its weight has the opposite sign. With target 10 and chosen
  // weights 8 and -2, dropping the -2 raises the total from 6 to 8.
  const auto betterWithout = [&](const EntityID& entity) { return bringsCloser(-Weights().at(entity)); };
  return AvailableSelections().empty() && std::ranges::none_of(picks.Chosen(), betterWithout);
}

int KnapsackEntityListTargetNode::MinToSelect() const {
  int heaviest = 0;
  // Only positive weights count towards the highest total that can be reached. Weights 3, 4 and -2
  // reach 7, so a target of 10 is lowered to 7.
  for (const auto& [entity, weight] : Weights()) heaviest += std::max(weight, 0);
  return std::min(heaviest, info.targetWeight);
}

int KnapsackEntityListTargetNode::MaxToSelect() const {
  int lightest = 0;
  // The mirror image: the same weights go down to -2 at the lowest, so a target of -5 is raised to
  // -2.
  for (const auto& [entity, weight] : Weights()) lightest += std::min(weight, 0);
  return std::max(lightest, info.targetWeight);
}

EntityGroupingTargetNode::EntityGroupingTargetNode(const EntityGroupingTargetInformation& info, const Place& place)
    : TargetInfoNode(info, place), info(info), picks(groupingsOf(info)) {}

std::shared_ptr<TargetResponse> EntityGroupingTargetNode::getResponse() const {
  std::vector<EntityID> entities;
  // An entity that belongs to two chosen groups appears twice in the response.
  for (const Grouping* grouping : picks.Chosen()) std::ranges::copy(grouping->items, std::back_inserter(entities));
  return std::make_shared<EntityListTargetResponse>(std::move(entities));
}

}  // namespace client::match
