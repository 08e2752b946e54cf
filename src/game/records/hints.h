#pragma once

#include <memory>
#include <stdexcept>

#include "foundation/attributes/attributes.h"
#include "foundation/util/ordered_map.h"
#include "game/attributes.h"

// What a question tells the client about each of its targets, so that it can mark them.
namespace game::KavonHintUtils {

using Hints = OrderedMap<EntityID, std::shared_ptr<ReadOnlyAttributes>>;

// Returns the hints for each entity: the attributes that `hintsOf(entity)` returns. Throws std::invalid_argument if an
// entity is in the list twice.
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

// Packs the hints into attributes. Add these attributes to a question or to a TargetInformation to send the hints to
// the client.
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
