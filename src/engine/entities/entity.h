#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/actions/action.h"
#include "foundation/attributes/object_attributes.h"
#include "foundation/ids/typed_id.h"
#include "runtime/steps.h"

namespace foundation {
struct SerializedEntity;
}

namespace engine {

class Match;
class PlayerEntity;

// A piece of a match's state: the playmat, its areas, pieces and cards, the players, their abilities. An entity is a
// set of attributes, which may fall back on those of an archetype, at a place in a tree. The order of the tree is part
// of the game: the top card of a pile is its first child.
//
// The match owns its entities until it ends, so a pointer to one stays valid even when the entity is destroyed in the
// game. Entities are made with Create:
//
//   Entity& deck = Create<Pile>(match, "Deck");
class Entity : public ObjectAttributes {
 public:
  // A new entity. It stands nowhere yet: MoveTo() places it.
  Entity(Match& match, std::string name) : Entity(match, nullptr, nullptr, std::move(name)) {}
  Entity(Match& match, PlayerEntity* owningPlayer, const ObjectAttributes* archetype, std::string name);

  // An entity rebuilt from its stored form, with all that stood beneath it. It holds a value of its own for whatever it
  // read from its archetype before. Without a parent, the stored one counts when the match has it. Either way the
  // parent has to take it in: whoever rebuilds a child adds it to the children. Throws std::invalid_argument
  // for an identifier that is missing or taken.
  Entity(Match& match, const SerializedEntity& stored, Entity* parent);

  ~Entity() override;
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;

  Match& match;
  const EntityID entityID;
  const std::string name;
  // The seat that the entity belongs to, or none.
  PlayerEntity* owningPlayer = nullptr;
  // Called after MoveTo(parent), with the parent before and the parent after.
  std::function<void(Entity& entity, Entity* from, Entity* to)> onMoveTo;

  Entity* Parent() const { return parent; }
  const std::vector<Entity*>& Children() const { return children; }
  // The first child of that name, or none.
  Entity* GetChild(std::string_view name) const;
  // The entity itself and all beneath it, each before its children.
  Steps<Entity*> Descendents();

  // Places the entity at the end of a parent's children, or nowhere.
  void MoveTo(Entity* newParent);
  void MoveTo(Entity& newParent) { MoveTo(&newParent); }
  // Places it at a position, which is counted after the entity has left its old place. Doesn't call onMoveTo.
  void MoveTo(Entity& newParent, int position);

  // Gives the entity and all beneath it to a seat.
  void SetPlayer(PlayerEntity* player);

  // Shuffles the children, there and then, and answers the action that tells the players of it.
  ActionPtr Shuffle();
  // Shuffles the children from a position on, and tells nobody. Without a seed, nobody can repeat it.
  void ShuffleChildren(int startingIndex, int seed);
  void ShuffleChildren();

  // What people call the entity: the key of its name attribute, or its plain name where it has none. The first answer
  // stays.
  const std::string& EntityName();

  // The form in which the entity, with all beneath it, is sent and saved.
  virtual SerializedEntity Serialize();

  virtual std::string ToString() const;

 private:
  void leaveParent();

  Entity* parent = nullptr;
  std::vector<Entity*> children;
  std::string entityName;
};

// Makes an entity, which its match owns. The match is the first argument of every constructor.
template <std::derived_from<Entity> T, class MatchType, class... Args>
T& Create(MatchType& match, Args&&... args) {
  auto entity = std::make_unique<T>(match, std::forward<Args>(args)...);
  T& created = *entity;
  match.Own(std::move(entity));
  return created;
}

// The entities of a match that have these identifiers, in the same order. Those that the match doesn't have, or that
// are of another class, are left out.
template <class T = Entity, class MatchType>
std::vector<T*> AsEntities(const std::vector<EntityID>& ids, const MatchType& match) {
  std::vector<T*> entities;
  for (const EntityID& id : ids) {
    Entity* const* found = match.entities.Find(id);
    if (T* entity = found ? dynamic_cast<T*>(*found) : nullptr) entities.push_back(entity);
  }
  return entities;
}

}  // namespace engine
