#pragma once

#include <memory>
#include <vector>

#include "engine/entities/entity.h"
#include "foundation/attributes/object_attributes.h"
#include "foundation/ids/typed_id.h"
#include "foundation/util/ordered_map.h"

namespace engine {

// A piece of the game's content, such as a card. Its attributes are the defaults for the entities that are built from
// it. It never changes once it is in Archetypes, so all matches share it.
class Archetype : public ObjectAttributes {
 public:
  // If saved games contain the identifier, it must be the same each time the program runs, so the default can't be
  // used.
  explicit Archetype(ArchetypeID archetypeID = ArchetypeID::New()) : archetypeID(archetypeID) {}

  const ArchetypeID archetypeID;

  // Builds an entity from this archetype, and adds it to the end of the parent's children.
  virtual Entity& Build(Match& match, PlayerEntity* owner, Entity& parent) const = 0;
};

// All archetypes of a game, in the order in which they were added.
class Archetypes {
 public:
  // Throws std::logic_error if there already is an archetype with the same identifier.
  void Add(std::unique_ptr<const Archetype> archetype);

  // Throws std::out_of_range if there is no archetype with this identifier.
  const Archetype& Get(const ArchetypeID& id) const;
  bool HasKey(const ArchetypeID& id) const;
  // Returns all archetypes, as pairs of identifier and archetype.
  const OrderedMap<ArchetypeID, std::unique_ptr<const Archetype>>& All() const { return archetypes; }

 private:
  OrderedMap<ArchetypeID, std::unique_ptr<const Archetype>> archetypes;
};

}  // namespace engine
