/*
 * Runs questions that begin with the choice of one entity. The constructors build the steps behind
 * every offered entity in advance and store the first of them in selectionMap, so the chosen
 * entity alone decides which branch follows. If actions are offered, an ActionsNode stands between
 * the entity and the targets. getResponseMessage() joins the entity with the result of
 * getResponses(), and an empty selection there means that none was chosen.
 */
#include "client/match/nodes/entity_roots.h"

#include <stdexcept>

#include "client/match/nodes/node_factory.h"
#include "client/match/nodes/target_nodes.h"
#include "foundation/util/text.h"
#include "runtime/log.h"

namespace client::match {

std::vector<EntityID> OneEntityRoot::AvailableSelections() const {
  std::vector<EntityID> available;
  if (selection) return available;
  for (const auto& [entity, next] : selectionMap) available.push_back(entity);
  return available;
}

std::vector<EntityID> OneEntityRoot::PreviousSelections() const {
  return selection ? std::vector{selection} : std::vector<EntityID>();
}

void OneEntityRoot::Select(EntityID entity) {
  if (!selectionMap.contains(entity)) throw std::logic_error("Attempted to select an entity that does not exist.");
  selection = entity;
}

void OneEntityRoot::Unselect(EntityID entity) {
  if (entity != selection) throw std::logic_error("Attempt to unselect an entity that was not previously selected.");
  clearState();
}

SelectionWithTargetsNode::SelectionWithTargetsNode(const std::shared_ptr<const SelectionWithTargetsRequired>& request,
                                                   IAnswerWriter& writer)
    : OneEntityRoot(request, writer), message(*request) {
  // False only if the first step is skipped and the player can't decline. Going back would then be
  // pointless, since Enter() would choose the same entity and advance again.
  const bool mayComeBack = !(message.forced && message.ignoreFirst);
  for (const auto& [entity, steps] : message.targetMap) {
    selectionMap[entity] = adopt(MakeTargetChain(steps, *this, mayComeBack));
  }
}

void SelectionWithTargetsNode::Enter(bool fromCancel) {
  // Must come before MayCancel(), which returns true for a forced question as long as an entity is
  // still selected.
  clearState();
  if (!message.ignoreFirst) return;
  if (fromCancel && MayCancel()) return Cancel();
  // SelectionKey() takes the first entity, so a second one would be passed over silently, and with
  // none the selection would stay empty.
  if (selectionMap.size() != 1) {
    throw std::logic_error("Ignore first is only valid if there was only one selection available!");
  }
  selection = SelectionKey();
  Advance();
}

Value SelectionWithTargetsNode::getResponseMessage() const {
  return Outgoing::SelectionWithTargets(message, selection, getResponses());
}

ActionsNode::ActionsNode(const std::vector<const Offer*>& offers, SelectionNode& parent) : SelectionNode(&parent) {
  OrderedSet<std::string> kinds;
  for (const Offer* offer : offers) {
    const SelectableAction& action = offer->selectableAction;
    kinds.insert(action.selectionType);
    // Without this check, the assignment below would replace the earlier entry and lose its
    // targets.
    if (abilityMap.contains(action.actionID)) throw std::invalid_argument("An action is offered twice for one entity.");
    abilityMap[action.actionID] = {&action, adopt(MakeTargetChain(offer->targetInfoList, *this))};
  }
  // With no offers or with mixed kinds, selectionType stays empty, and so does Kind().
  if (kinds.size() == 1) selectionType = *kinds.begin();
  if (kinds.size() > 1) LogError("Got a set of ability selections with more than one kind: " + JoinString(kinds, ", "));
}

std::vector<SelectableAction> ActionsNode::AvailableAbilities() const {
  std::vector<SelectableAction> available;
  if (selectedAbility) return available;
  for (const auto& [ability, entry] : abilityMap) available.push_back(*entry.action);
  return available;
}

SelectionWithTargetsAndActionsNode::SelectionWithTargetsAndActionsNode(
    const std::shared_ptr<const SelectionWithTargetsAndActionsRequired>& request, IAnswerWriter& writer)
    : OneEntityRoot(request, writer) {
  // The request lists one offer per entity and action, so they are grouped first: E1/A1, E2/A3,
  // E1/A2 become E1 {A1, A2} and E2 {A3}. The nodes keep pointers into the request.
  OrderedMap<EntityID, std::vector<const ActionsNode::Offer*>> byEntity;
  for (const ActionsNode::Offer& offer : request->targetMap) byEntity[offer.entityID].push_back(&offer);
  for (const auto& [entity, offers] : byEntity) {
    selectionMap[entity] = adopt(std::make_unique<ActionsNode>(offers, *this));
  }
}

Value SelectionWithTargetsAndActionsNode::getResponseMessage() const {
  // PeekNode() fails for an entity that isn't in the map, so an empty selection must not reach it.
  const AbilityID ability = selection ? PeekNode(selection)->As<ActionsNode>()->SelectedAbility() : AbilityID();
  return Outgoing::SelectionWithTargetsAndActions(Request(), selection, ability, getResponses());
}

}  // namespace client::match
