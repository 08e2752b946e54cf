/*
 * Stores archetypes by identifier and refuses a second one with the same identifier.
 */
#include "engine/entities/archetype.h"

#include <stdexcept>

#include "runtime/type_name.h"

namespace engine {

void Archetypes::Add(std::unique_ptr<const Archetype> archetype) {
  // Taken before the move, because the key is read in the same call that moves the pointer.
  const Archetype& added = *archetype;
  if (!archetypes.try_emplace(added.archetypeID, std::move(archetype)).second) {
    throw std::logic_error("Duplicate key for archetype:" + TypeName(typeid(added)));
  }
}

const Archetype& Archetypes::Get(const ArchetypeID& id) const { return *archetypes.at(id); }

bool Archetypes::HasKey(const ArchetypeID& id) const { return archetypes.contains(id); }

}  // namespace engine
