#pragma once

#include <utility>
#include <vector>

#include "foundation/attributes/attribute.h"
#include "foundation/attributes/key_index.h"
#include "foundation/json/class_info.h"

namespace foundation {

// All attribute keys that the program knows, by their numbers. The values of attributes with other numbers are ignored
// when they are read.
//
// The game installs its own keys, which include the core keys. Until then, only the core keys are known.
class AttributeDefinitions {
 public:
  // Keeps `definitions` in the given order. Throws std::logic_error if two of them have the same number.
  explicit AttributeDefinitions(std::vector<const IAttributeDefinition*> definitions);

  // Returns nullptr if the number isn't known.
  const IAttributeDefinition* Find(int key) const {
    const std::uint32_t position = index.Find(key);
    return position == KeyIndex::none ? nullptr : list[position];
  }

  auto begin() const { return list.begin(); }
  auto end() const { return list.end(); }

  // Sets the keys that Definitions() returns. `definitions` must exist until the program ends. Only the first call has
  // an effect.
  static void Initialize(const AttributeDefinitions& definitions);
  static const AttributeDefinitions& Definitions();

  // Returns a definition for a key that the program doesn't know. Calls with the same key return the same definition.
  // Attributes that are made from this definition never hold a value.
  static const ObjectKey<Object>& Missing(int key);

 private:
  std::vector<const IAttributeDefinition*> list;
  KeyIndex index;
};

}  // namespace foundation
