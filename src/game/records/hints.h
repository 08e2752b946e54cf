#pragma once

#include <memory>
#include <stdexcept>

#include "foundation/attributes/attributes.h"
#include "foundation/util/ordered_map.h"
#include "game/attributes.h"

// What a question tells the client about each of its targets, so that it can mark them.
namespace game::KavonHintUtils {

using Hints = OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>>;

// The hints of each entity: the attributes that `hintsOf(entity)` answers. No entity may stand twice.
template <class T, class HintsOf>
Hints HintValuesFor(const std::vector<T*>& entities, HintsOf hintsOf) {
  Hints hints;
  for (T* entity : entities) {
    auto attributes = std::make_shared<ReadOnlyAttributes>(hintsOf(*entity));
    if (!hints.try_emplace(entity->entityID, std::move(attributes)).second) {
      throw std::invalid_argument("An entity is hinted at twice: " + entity->ToString());
    }
  }
  return hints;
}

// The attributes of a question or target information that carry the hints.
inline std::shared_ptr<ReadOnlyAttributes> HintAttributesFrom(Hints hints) {
  auto attributes = std::make_shared<MutableAttributes>();
  attributes->SetAttribute(KavonAttributes::KavonHinting, std::make_shared<Hints>(std::move(hints)));
  return attributes;
}
template <class T, class HintsOf>
std::shared_ptr<ReadOnlyAttributes> HintAttributesFor(const std::vector<T*>& entities, HintsOf hintsOf) {
  return HintAttributesFrom(HintValuesFor(entities, hintsOf));
}

}  // namespace game::KavonHintUtils
