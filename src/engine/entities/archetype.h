#pragma once

#include <memory>
#include <vector>

#include "engine/entities/entity.h"
#include "foundation/attributes/object_attributes.h"
#include "foundation/ids/typed_id.h"
#include "foundation/util/ordered_map.h"

namespace engine {

// A piece of the game's content, such as a card: attributes that the entities made of it fall back on. It never changes
// once it is in the registry, so all matches share it.
class Archetype : public ObjectAttributes {
 public:
  // An identifier that stands in saved games must be the same in each run.
  explicit Archetype(ArchetypeID archetypeID = ArchetypeID::New()) : archetypeID(archetypeID) {}

  const ArchetypeID archetypeID;

  // Makes an entity of this content, at the end of the parent's children.
  virtual Entity& Build(Match& match, PlayerEntity* owner, Entity& parent) const = 0;
};

// All content of a game, in a fixed order.
class Archetypes {
 public:
  // Two archetypes of one identifier are an error: std::logic_error is thrown.
  void Add(std::unique_ptr<const Archetype> archetype);

  // The archetype must be there; std::out_of_range is thrown when it isn't.
  const Archetype& Get(const ArchetypeID& id) const;
  bool HasKey(const ArchetypeID& id) const;
  // Walked as pairs of identifier and archetype.
  const OrderedMap<ArchetypeID, std::unique_ptr<const Archetype>>& All() const { return archetypes; }

 private:
  OrderedMap<ArchetypeID, std::unique_ptr<const Archetype>> archetypes;
};

}  // namespace engine
