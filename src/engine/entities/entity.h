#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/actions/action.h"
#include "foundation/ids/typed_id.h"
#include "foundation/util/seeded_random.h"
#include "runtime/steps.h"

namespace engine {

class Match;
class PlayerEntity;

// A piece of a match's state: the playmat and its areas, pieces and cards, players, abilities. All entities of a match
// form one ordered tree, whose order is part of the game: the top card of a pile is its first child.
//
// The match owns its entities until it ends, so a pointer to one stays valid even after it was destroyed. They are made
// with Create:
//
//   Entity& deck = Create<Pile>(match, "Deck");
class Entity {
 public:
  // A new entity, which stands nowhere yet: MoveTo() places it.
  Entity(Match& match, PlayerEntity* owningPlayer, std::string name);
  virtual ~Entity() = default;
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;

  Match& match;
  const std::string name;
  EntityID entityID;
  // The seat that the entity belongs to, or none.
  PlayerEntity* owningPlayer;
  // Called after MoveTo(parent), with the parent before and the parent after.
  std::function<void(Entity& entity, Entity* from, Entity* to)> onMoveTo;

  Entity* Parent() const { return parent; }
  const std::vector<Entity*>& Children() const { return children; }
  // The first child of that name, or none.
  Entity* GetChild(std::string_view name) const;
  // The entity itself and all that stand beneath it, each before its children.
  Steps<Entity*> Descendents();

  // Places the entity at the end of a parent's children; without a parent it stands nowhere.
  void MoveTo(Entity* newParent);
  // Places it at a position, which counts after the entity has left its old place. Does not call onMoveTo.
  void MoveTo(Entity& newParent, int position);

  // Gives the entity and all that stand beneath it to a seat.
  void SetPlayer(PlayerEntity* player);

  // Shuffles the children, there and then, and answers the action that tells the players.
  ActionPtr Shuffle();
  // The same without telling anybody: the children from a position on.
  void ShuffleChildren(int startingIndex = 0, int seed = FreshSeed());

  virtual std::string ToString() const;

 private:
  void leaveParent();

  Entity* parent = nullptr;
  std::vector<Entity*> children;
};

}  // namespace engine
