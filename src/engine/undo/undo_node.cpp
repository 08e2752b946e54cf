/*
 * Keeps undo records as entities in a tree. Add() puts a node at index 0, and GetLatestUndoNode()
 * relies on that when it takes the front child as the newest. ClearUndoStack() moves nodes from
 * there to the redo entity, where DropSpentUndoNodes() later destroys them. Without an undo
 * entity, Add() has no effect and there is no latest node.
 */
#include "engine/undo/undo_node.h"

#include <vector>

#include "engine/actions/entity_actions.h"
#include "engine/entities/ability.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "engine/tc_attributes.h"

namespace engine {

UndoNode::UndoNode(IHasUndoableActions& match, PlayerEntity* owningPlayer, const AbilityDefinition* ability)
    : Entity(match.self(), owningPlayer, nullptr, "UndoNode"), matchWithUndos(match) {
  // Stored as an ID, which UndoAbility() looks up in the match on each call.
  if (ability) SetAttribute(TCAttributes::UndoAbility, ability->entityID);
}

UndoNode::UndoNode(IHasUndoableActions& match, const SerializedEntity& stored, Entity* parent)
    : Entity(match.self(), stored, parent), matchWithUndos(match) {}

ActionPtr UndoNode::Add(UndoNode* parentUndoNode) {
  Entity* stack = matchWithUndos.GetUndoEntity();
  if (!stack) return Make<NoopAction>(match);
  MoveTo(parentUndoNode ? *parentUndoNode : *stack, 0);
  return Make<AddEntity>(*this);
}

IAbilityDefinitionWithUndo* UndoNode::UndoAbility() const {
  const EntityID ability = GetAttributeValue(TCAttributes::UndoAbility);
  // An unset ID gives null, and so does an ability that doesn't implement
  // IAbilityDefinitionWithUndo.
  return ability ? dynamic_cast<IAbilityDefinitionWithUndo*>(match.entities.at(ability)) : nullptr;
}

Steps<ActionPtr> UndoNode::ActionNodeUndoActs() {
  const auto actionUndoID = GetAttributeValue(TCAttributes::ActionUndoID);
  if (!actionUndoID) co_return;
  co_yield Each(matchWithUndos.GetUndoActionsForActionID(actionUndoID, this));
}

UndoNode* GetLatestUndoNode(IHasUndoableActions& match) {
  const Entity* stack = match.GetUndoEntity();
  return stack && !stack->Children().empty() ? dynamic_cast<UndoNode*>(stack->Children().front()) : nullptr;
}

ActionPtr ClearUndoStack(IHasUndoableActions& match) {
  return AsAction(
      [&match]() -> Steps<ActionPtr> {
        // Asks for the front again after each move, since the move takes the previous one off the
        // stack. Children of a node aren't visited here.
        while (UndoNode* latest = GetLatestUndoNode(match)) {
          co_yield Make<Move>(*latest, *match.GetRedoEntity(), match.self());
        }
      },
      match.self());
}

ActionPtr DropSpentUndoNodes(IHasUndoableActions& match) {
  return AsAction(
      [&match]() -> Steps<ActionPtr> {
        // Collected before the first one is destroyed, so that the walk over the tree has ended
        // when the tree changes.
        std::vector<Entity*> spent;
        for (Entity* entity : match.GetRedoEntity()->Descendents()) {
          if (dynamic_cast<UndoNode*>(entity)) spent.push_back(entity);
        }
        // Destroys the nodes from the end, so that each goes before its parent.
        for (; !spent.empty(); spent.pop_back()) co_yield Make<DestroyEntity>(*spent.back());
      },
      match.self());
}

}  // namespace engine
