#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/actions/entity_action.h"
#include "foundation/attributes/attribute.h"
#include "foundation/ids/typed_id.h"

namespace foundation {
struct SerializedGameState;
}

// The actions with which the rules change the tree of entities. Most make a change and then announce it to the
// players.
//
// Many of these actions can be made without an entity. They then change the entity that is the target of their context.
// So a picker can run such an action for whatever entity a player has chosen.
namespace engine {

class Archetype;

// Announces an entity that the players don't know yet, together with all of its descendants.
class AddEntity : public EntityAction {
 public:
  explicit AddEntity(Match& match) : EntityAction(nullptr, match) {}
  explicit AddEntity(Entity& entity) : EntityAction(&entity, entity.match) {}

 private:
  Steps<ActionPtr> execute() override;
};

// Creates an entity from an archetype, without an owner, and announces it to the players.
class CreateEntity : public Action {
 public:
  CreateEntity(const Archetype& archetype, Entity& parent, Match& match, std::function<void(Entity&)> postCreate = {})
      : Action(match), archetype(archetype), parent(parent), postCreate(std::move(postCreate)) {}

 private:
  Steps<ActionPtr> execute() override;

  const Archetype& archetype;
  Entity& parent;
  std::function<void(Entity&)> postCreate;
};

// Removes an entity from the tree and from `Match::entities`. Its children aren't removed with it: they stay its
// children, and stay in `Match::entities`.
class DestroyEntity : public EntityAction {
 public:
  explicit DestroyEntity(Match& match) : EntityAction(nullptr, match) {}
  explicit DestroyEntity(Entity& entity) : EntityAction(&entity, entity.match) {}

 private:
  Steps<ActionPtr> execute() override;
};

// Moves an entity to the end of another parent's children, or to a given position among them.
class Move : public EntityAction {
 public:
  static constexpr int End = -1;
  // Returns the new parent of an entity.
  using Destination = std::function<Entity&(Entity& moved)>;

  Move(Entity& entity, Entity& destination, Match& match, int positionInParent = End)
      : Move(&entity, [&destination](Entity&) -> Entity& { return destination; }, match, positionInParent) {}
  Move(Entity& destination, Match& match, int positionInParent = End)
      : Move(nullptr, [&destination](Entity&) -> Entity& { return destination; }, match, positionInParent) {}
  Move(Destination destination, Match& match, int positionInParent = End)
      : Move(nullptr, std::move(destination), match, positionInParent) {}

 private:
  Move(Entity* entity, Destination destination, Match& match, int positionInParent)
      : EntityAction(entity, match), destination(std::move(destination)), positionInParent(positionInParent) {}
  Steps<ActionPtr> execute() override;

  Destination destination;
  int positionInParent;
};

// Moves the first entity of `from` to the end of `to`. Does nothing if `from` is empty.
class DrawCard : public Action {
 public:
  DrawCard(Entity& from, Entity& to, Match& match) : Action(match), from(from), to(to) {}

 private:
  Steps<ActionPtr> execute() override;

  Entity& from;
  Entity& to;
};

// Shuffles a pile when it runs. `pile.Shuffle()` shuffles at once, and returns an action that only announces it.
class ShufflePile : public Action {
 public:
  ShufflePile(Entity& pile, Match& match) : Action(match), pile(pile) {}

 private:
  Steps<ActionPtr> execute() override;

  Entity& pile;
};

// Adds a number to an attribute. A missing attribute counts as 0.
class ModifyAttribute : public EntityAction {
 public:
  ModifyAttribute(Entity& entity, const IntKey& attribute, int delta)
      : EntityAction(&entity, entity.match), attribute(attribute), delta(delta) {}
  ModifyAttribute(const IntKey& attribute, int delta, Match& match)
      : EntityAction(nullptr, match), attribute(attribute), delta(delta) {}

 private:
  Steps<ActionPtr> execute() override;

  const IntKey& attribute;
  int delta;
};

// Adds a number to the end of an attribute that holds a list.
class AddToIntListAttribute : public EntityAction {
 public:
  AddToIntListAttribute(Entity& entity, const ListKey<int>& attribute, int delta)
      : EntityAction(&entity, entity.match), attribute(attribute), delta(delta) {}
  AddToIntListAttribute(const ListKey<int>& attribute, int delta, Match& match)
      : EntityAction(nullptr, match), attribute(attribute), delta(delta) {}

 private:
  Steps<ActionPtr> execute() override;

  const ListKey<int>& attribute;
  int delta;
};

// Sends the whole state of the game to everybody.
class SerializeGameState : public Action {
 public:
  SerializeGameState(Entity& playmat, std::vector<AccountID> playerAccounts, Match& match)
      : Action(match), playmat(playmat), playerAccounts(std::move(playerAccounts)) {}

  // Returns the current state of the game.
  std::shared_ptr<SerializedGameState> GetState() const;

 private:
  Steps<ActionPtr> execute() override;

  Entity& playmat;
  std::vector<AccountID> playerAccounts;
};

}  // namespace engine
