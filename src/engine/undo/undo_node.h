#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/entities/entity.h"
#include "foundation/ids/typed_id.h"

// Players can undo steps of their own turn. A step that can be undone records on an undo node what its reversal needs:
//
//   UndoNode& undo = Create<UndoNode>(match, &player, this);
//   co_yield undo.Add();
//   co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, card.entityID);
//   co_yield AddGameLog(GameLog("Log.Build", variables), match, &undo);
//
// The nodes form a stack, and the undo ability (undo_ability.h) undoes the newest one. A step that can't be undone is
// followed by `co_yield ClearUndoStack(match);`.
//
// If the game has its own function that begins a step and creates the node, call that function instead. Create a node
// yourself only for a consequence of a step: `undo.Add(&stepNode)` then makes it a child of the step's node.
namespace engine {

class AbilityDefinition;
class IAbilityDefinitionWithUndo;
class UndoNode;

// What a match implements so that its players can undo steps.
class IHasUndoableActions {
 public:
  virtual ~IHasUndoableActions() = default;

  virtual Match& self() = 0;

  // Returns the entity whose children are the undo stack, the newest node first. May return null: then no step is
  // recorded, and none can be undone.
  virtual Entity* GetUndoEntity() = 0;
  // Returns the entity that receives the nodes of steps that were undone or have become final.
  virtual Entity* GetRedoEntity() = 0;

  // Returns whether the rules of the game let `selectingPlayer` undo a step now. If `selectingPlayer` is null, returns
  // whether undoing is possible at all.
  virtual bool GameSpecificUndoIsAvailable(PlayerEntity* selectingPlayer) = 0;
  // Runs before a step is reversed, whatever its kind.
  virtual Steps<ActionPtr> GameSpecificUndoBehavior(PlayerEntity* undoPlayer, UndoNode* node) = 0;
  // Runs after a step was reversed, whatever its kind.
  virtual Steps<ActionPtr> AfterUndo(PlayerEntity* /*undoPlayer*/, UndoNode* /*node*/) { co_return; }
  // Returns the actions that reverse the step recorded on `node`, whose ActionUndoID is `id`.
  virtual Steps<ActionPtr> GetUndoActionsForActionID(ActionUndoID id, UndoNode* node) = 0;
};

// Holds what is needed to reverse one step of a player. If a step is a consequence of another one, its node may be a
// child of the other step's node. Both steps are then undone together.
class UndoNode : public Entity {
 public:
  // If `ability` is given, it reverses the step. Steps that belong to no ability need the attribute ActionUndoID
  // instead; a node with both runs both reversals.
  UndoNode(IHasUndoableActions& match, PlayerEntity* owningPlayer, const AbilityDefinition* ability = nullptr);
  UndoNode(IHasUndoableActions& match, const SerializedEntity& stored, Entity* parent);

  // Puts the node on top of the undo stack, or makes it the first child of `parentUndoNode`. This takes effect at once;
  // the returned action only announces the node to the players.
  ActionPtr Add(UndoNode* parentUndoNode = nullptr);

  // Returns an action that records a value on the node, or one that does nothing if the match has no undo stack.
  template <class V>
  ActionPtr ChangeAttribute(const AttributeDefinition<V>& attribute, std::type_identity_t<V> value) {
    if (!matchWithUndos.GetUndoEntity()) return Make<NoopAction>(match);
    return engine::ChangeAttribute(*this, attribute, std::move(value));
  }
  template <Collection T>
  ActionPtr ChangeAttribute(const AttributeDefinition<std::shared_ptr<T>>& attribute, std::type_identity_t<T> content) {
    return ChangeAttribute(attribute, std::make_shared<T>(std::move(content)));
  }

  // Returns the ability that reverses the step, or null.
  IAbilityDefinitionWithUndo* UndoAbility() const;
  // Reverses the step with the actions from GetUndoActionsForActionID(). Does nothing if the node has no ActionUndoID.
  Steps<ActionPtr> ActionNodeUndoActs();

 private:
  IHasUndoableActions& matchWithUndos;
};

// Returns the node that would be undone next, or null if there is none.
UndoNode* GetLatestUndoNode(IHasUndoableActions& match);

// Makes all steps so far final. The whole stack has to go, not only its top: undoing a move from before a battle would
// also bring back the warriors that have fallen since.
ActionPtr ClearUndoStack(IHasUndoableActions& match);

// Destroys the nodes of steps that were undone or have become final. Only call this between two steps: a step in
// progress may still write to its node.
ActionPtr DropSpentUndoNodes(IHasUndoableActions& match);

}  // namespace engine
