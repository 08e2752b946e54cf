#pragma once

#include <concepts>
#include <functional>
#include <stdexcept>
#include <string>

#include "engine/entities/entity.h"
#include "foundation/util/ordered_map.h"

namespace engine {

// Creates entities and rebuilds stored ones. A key, which is part of the saved game, determines the class of the
// entity. T is the common base of these classes, and MatchType the class of match that their constructors take.
template <class Key, std::derived_from<Entity> T, class MatchType = Match>
class EntityFactory {
 public:
  // Registers a class: `factory.AddEntry<CraftAbility>(CraftAbility::AbilityID)`. Throws std::logic_error if the key
  // already has a class.
  template <std::derived_from<T> Class>
  void AddEntry(const Key& key) {
    const Entry entry{[](MatchType& match) -> T& { return Create<Class>(match); },
                      [](MatchType& match, const SerializedEntity& stored, Entity* parent) -> T& {
                        return Create<Class>(match, stored, parent);
                      }};
    if (!entries.try_emplace(key, entry).second) throw std::logic_error("EntityFactory: this key stands twice");
  }
  bool HasEntry(const Key& key) const { return entries.contains(key); }

  // CreateEntity() and CreateDeserializedEntity() throw std::out_of_range for a key without an entry.
  T& CreateEntity(const Key& key, MatchType& match, PlayerEntity* owner, Entity& parent) const {
    T& entity = entries.at(key).create(match);
    entity.MoveTo(parent);
    entity.owningPlayer = owner;
    return entity;
  }
  // The caller has to add the entity to the parent's children.
  T& CreateDeserializedEntity(const Key& key, MatchType& match, const SerializedEntity& stored, Entity* parent) const {
    return entries.at(key).rebuild(match, stored, parent);
  }

 private:
  struct Entry {
    T& (*create)(MatchType& match);
    T& (*rebuild)(MatchType& match, const SerializedEntity& stored, Entity* parent);
  };

  OrderedMap<Key, Entry> entries;
};

}  // namespace engine
