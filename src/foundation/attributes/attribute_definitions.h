#pragma once

#include <utility>
#include <vector>

#include "foundation/attributes/attribute.h"
#include "foundation/attributes/key_index.h"
#include "foundation/json/class_info.h"

namespace foundation {

// The keys that the program knows by their numbers: what arrives under any other number is passed over.
//
// The game installs its own, which hold the core keys too. Until then the core keys are known.
class AttributeDefinitions {
 public:
  // In the order given. Two keys of one number are an error: std::logic_error is thrown.
  explicit AttributeDefinitions(std::vector<const IAttributeDefinition*> definitions);

  // None for a number that isn't known.
  const IAttributeDefinition* Find(int key) const {
    const std::uint32_t position = index.Find(key);
    return position == KeyIndex::none ? nullptr : list[position];
  }

  auto begin() const { return list.begin(); }
  auto end() const { return list.end(); }

  // Installs the keys of this program, which must outlive everything. Only the first call has an effect.
  static void Initialize(const AttributeDefinitions& definitions);
  static const AttributeDefinitions& Definitions();

  // The definition that stands for an unknown number, the same one each time. Its attributes never hold a value.
  static const ObjectKey<Object>& Missing(int key);

 private:
  std::vector<const IAttributeDefinition*> list;
  KeyIndex index;
};

}  // namespace foundation
