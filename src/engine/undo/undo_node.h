#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/entities/entity.h"
#include "foundation/ids/typed_id.h"

// Players can take back steps of their own turn. A step that allows it notes on an undo node what its reversal will
// need:
//
//   UndoNode& undo = Create<UndoNode>(match, &player, this);
//   co_yield undo.Add();
//   co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, card.entityID);
//   co_yield AddGameLog(GameLog("Log.Build", variables), match, &undo);
//
// The nodes are a stack, of which the undo ability (undo_ability.h) takes back the newest. A step that can't be taken
// back is followed by `co_yield ClearUndoStack(match);`. The match of a game may have a way of its own to begin a step,
// which notes down more; this one is then for what follows from a step, and hangs beneath its node.
namespace engine {

class AbilityDefinition;
class IAbilityDefinitionWithUndo;
class UndoNode;

// What a match adds to the undo of the engine.
class IHasUndoableActions {
 public:
  virtual ~IHasUndoableActions() = default;

  // The match itself.
  virtual Match& self() = 0;

  // The children of this entity are the stack, the newest node first. In a match without one, nothing is noted down,
  // and nothing can be taken back.
  virtual Entity* GetUndoEntity() = 0;
  // Where nodes go that were taken back or have become final.
  virtual Entity* GetRedoEntity() = 0;

  // Whether the game allows a player to take back a step now. Without a player: whether it allows anybody.
  virtual bool GameSpecificUndoIsAvailable(PlayerEntity* selectingPlayer) = 0;
  // What is done first for every step that is taken back.
  virtual Steps<ActionPtr> GameSpecificUndoBehavior(PlayerEntity* undoPlayer, UndoNode* node) = 0;
  // What is done last, when nothing of the step stands any more.
  virtual Steps<ActionPtr> AfterUndo(PlayerEntity* /*undoPlayer*/, UndoNode* /*node*/) { co_return; }
  // What takes back a step of that kind.
  virtual Steps<ActionPtr> GetUndoActionsForActionID(ActionUndoID id, UndoNode* node) = 0;
};

// What a player's step noted down about itself. A step that follows from another one may hang its node beneath that of
// the other: they are taken back together.
class UndoNode : public Entity {
 public:
  // With an ability, that ability takes the step back. Else, or besides, the node gets an ActionUndoID.
  UndoNode(IHasUndoableActions& match, PlayerEntity* owningPlayer, const AbilityDefinition* ability = nullptr);
  UndoNode(IHasUndoableActions& match, const SerializedEntity& stored, Entity* parent);

  // Places the node, there and then: on top of the stack, or as the newest child of another node. Answers the action
  // that tells the players.
  ActionPtr Add(UndoNode* parentUndoNode = nullptr);

  // Notes down a value.
  template <class V>
  ActionPtr ChangeAttribute(const AttributeDefinition<V>& attribute, std::type_identity_t<V> value) {
    if (!matchWithUndos.GetUndoEntity()) return Make<NoopAction>(match);
    return engine::ChangeAttribute(*this, attribute, std::move(value));
  }
  template <Collection T>
  ActionPtr ChangeAttribute(const AttributeDefinition<std::shared_ptr<T>>& attribute, std::type_identity_t<T> content) {
    return ChangeAttribute(attribute, std::make_shared<T>(std::move(content)));
  }

  // The ability that takes the step back, or none.
  IAbilityDefinitionWithUndo* UndoAbility() const;
  // What the match knows to take the step back, by the node's ActionUndoID.
  Steps<ActionPtr> ActionNodeUndoActs();

 private:
  IHasUndoableActions& matchWithUndos;
};

// The step that would be taken back next, or none.
UndoNode* GetLatestUndoNode(IHasUndoableActions& match);

// Makes all steps so far final. None may stay: taking back a move from before a battle would bring back the dead.
ActionPtr ClearUndoStack(IHasUndoableActions& match);

// Destroys the nodes that were taken back or have become final. Only between two steps: one that is under way may still
// write to its node.
ActionPtr DropSpentUndoNodes(IHasUndoableActions& match);

}  // namespace engine
