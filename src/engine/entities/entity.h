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

// A part of a match's state: the playmat, its areas, pieces and cards, the players, their abilities. An entity has
// attributes, which may fall back on those of an archetype, and a place in a tree. The order of its children is part of
// the game: the top card of a pile is its first child.
//
// The match owns its entities until it ends, so a pointer to an entity stays valid even when the entity has been
// destroyed in the game. Entities are made with Create():
//
//   Entity& deck = Create<Pile>(match, "Deck");
class Entity : public ObjectAttributes {
 public:
  // Makes a new entity. It has no parent until MoveTo() is called.
  Entity(Match& match, std::string name) : Entity(match, nullptr, nullptr, std::move(name)) {}
  Entity(Match& match, PlayerEntity* owningPlayer, const ObjectAttributes* archetype, std::string name);

  // Rebuilds an entity from its stored form, with all of its descendants. Attributes that came from its archetype are
  // now the entity's own. If `parent` is null, the entity gets the parent that `stored` names, or none if the match
  // doesn't have that parent. The caller must still add the entity to the parent's children. Throws
  // std::invalid_argument if the identifier is missing or already taken.
  Entity(Match& match, const SerializedEntity& stored, Entity* parent);

  ~Entity() override;
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;

  Match& match;
  const EntityID entityID;
  const std::string name;
  // The player that the entity belongs to, or null.
  PlayerEntity* owningPlayer = nullptr;
  // Called at the end of MoveTo(parent), with the old and the new parent.
  std::function<void(Entity& entity, Entity* from, Entity* to)> onMoveTo;

  Entity* Parent() const { return parent; }
  const std::vector<Entity*>& Children() const { return children; }
  // Returns the first child with this name, or nullptr.
  Entity* GetChild(std::string_view name) const;
  // Returns the entity itself and all of its descendants, each before its own children.
  Steps<Entity*> Descendents();

  // Moves the entity to the end of the new parent's children. If `newParent` is null, the entity only leaves its old
  // parent.
  void MoveTo(Entity* newParent);
  void MoveTo(Entity& newParent) { MoveTo(&newParent); }
  // Moves the entity to a position among the new parent's children. Positions are counted after the entity has left its
  // old place. Doesn't call onMoveTo.
  void MoveTo(Entity& newParent, int position);

  // Makes a player the owner of the entity and of all its descendants.
  void SetPlayer(PlayerEntity* player);

  // Shuffles the children at once. The returned action only announces this to the players.
  ActionPtr Shuffle();
  // These shuffle the children without announcing it: either all of them, or only those from `startingIndex` on. The
  // same seed always leads to the same order. Without a seed, the order is different each time.
  void ShuffleChildren(int startingIndex, int seed);
  void ShuffleChildren();

  // Returns the text key of the name that people see. If the entity has no attribute Name, sets it to `name` first. The
  // first result is kept, even if that attribute changes later.
  const std::string& EntityName();

  // Returns the form in which the entity and all of its descendants are sent and saved.
  virtual SerializedEntity Serialize();

  virtual std::string ToString() const;

 private:
  void leaveParent();

  Entity* parent = nullptr;
  std::vector<Entity*> children;
  std::string entityName;
};

// Creates an entity, which is owned by its match. The match is the first argument of every entity's constructor.
template <std::derived_from<Entity> T, class MatchType, class... Args>
T& Create(MatchType& match, Args&&... args) {
  auto entity = std::make_unique<T>(match, std::forward<Args>(args)...);
  T& created = *entity;
  match.Own(std::move(entity));
  return created;
}

// Returns the entities with these identifiers, in the same order. Leaves out those that the match doesn't have, or that
// are of another class.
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
