#pragma once

#include <concepts>
#include <functional>
#include <stdexcept>
#include <string>

#include "engine/entities/entity.h"
#include "foundation/util/ordered_map.h"

namespace engine {

// Makes entities of a kind, and rebuilds stored ones, by a key: the class of each is found by the key that stands in
// the saved game. T is their common base class, MatchType the match that they are written for.
template <class Key, std::derived_from<Entity> T, class MatchType = Match>
class EntityFactory {
 public:
  // `factory.AddEntry<CraftAbility>(CraftAbility::AbilityID)`. A second entry of one key throws std::logic_error.
  template <std::derived_from<T> Class>
  void AddEntry(const Key& key) {
    const Entry entry{[](MatchType& match) -> T& { return Create<Class>(match); },
                      [](MatchType& match, const SerializedEntity& stored, Entity* parent) -> T& {
                        return Create<Class>(match, stored, parent);
                      }};
    if (!entries.try_emplace(key, entry).second) throw std::logic_error("EntityFactory: this key stands twice");
  }
  bool HasEntry(const Key& key) const { return entries.contains(key); }

  // These two throw std::out_of_range for a key without an entry.
  T& CreateEntity(const Key& key, MatchType& match, PlayerEntity* owner, Entity& parent) const {
    T& entity = entries.at(key).create(match);
    entity.MoveTo(parent);
    entity.owningPlayer = owner;
    return entity;
  }
  // Whoever asks for it has to place it.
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
