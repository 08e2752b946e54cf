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

// The steps by which the rules change the tree of entities. Each makes its change at once and then tells the players.
// Where the entity is left out, the target of the context is meant: so a picker can run them for what a player chose.
namespace engine {

class Archetype;

// Announces an entity that the players don't know yet, with all beneath it.
class AddEntity : public EntityAction {
 public:
  explicit AddEntity(Match& match) : EntityAction(nullptr, match) {}
  explicit AddEntity(Entity& entity) : EntityAction(&entity, entity.match) {}

 private:
  Steps<ActionPtr> execute() override;
};

// Makes an entity of an archetype, which nobody owns, and announces it.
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

// Takes an entity out of the game. What stands beneath it stays there, and stays in the match's table.
class DestroyEntity : public EntityAction {
 public:
  explicit DestroyEntity(Match& match) : EntityAction(nullptr, match) {}
  explicit DestroyEntity(Entity& entity) : EntityAction(&entity, entity.match) {}

 private:
  Steps<ActionPtr> execute() override;
};

// Places an entity beneath another one: at the end, or at a position.
class Move : public EntityAction {
 public:
  static constexpr int End = -1;
  // Where an entity goes to.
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

// Moves the first entity of a pile to the end of another. An empty pile gives nothing.
class DrawCard : public Action {
 public:
  DrawCard(Entity& from, Entity& to, Match& match) : Action(match), from(from), to(to) {}

 private:
  Steps<ActionPtr> execute() override;

  Entity& from;
  Entity& to;
};

// Shuffles a pile when it runs; `pile.Shuffle()` does so when it is called.
class ShufflePile : public Action {
 public:
  ShufflePile(Entity& pile, Match& match) : Action(match), pile(pile) {}

 private:
  Steps<ActionPtr> execute() override;

  Entity& pile;
};

// Adds a number to an attribute; one that is absent counts as 0.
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

// Adds a number to the end of a list.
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

  // The state as it is now.
  std::shared_ptr<SerializedGameState> GetState() const;

 private:
  Steps<ActionPtr> execute() override;

  Entity& playmat;
  std::vector<AccountID> playerAccounts;
};

}  // namespace engine
