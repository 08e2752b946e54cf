#pragma once

#include <functional>
#include <vector>

#include "foundation/attributes/attribute.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"

namespace foundation {

// The keys that the program knows by their numbers: what arrives under any other number is passed over.
//
// The game installs its own, which hold the core keys too. Until then the core keys are known.
class AttributeDefinitions {
 public:
  // In the order given. Two keys of one number are an error: std::logic_error is thrown.
  explicit AttributeDefinitions(const std::vector<const IAttributeDefinition*>& definitions);

  // None for a number that isn't known.
  const IAttributeDefinition* Find(int key) const {
    const std::size_t position = table.Find(key);
    return position == table.none ? nullptr : table.Items()[position];
  }

  auto begin() const { return table.Items().begin(); }
  auto end() const { return table.Items().end(); }

  // Installs the keys of this program, which must outlive everything. Only the first call has an effect.
  static void Initialize(const AttributeDefinitions& definitions);
  static const AttributeDefinitions& Definitions();

  // The definition that stands for an unknown number, the same one each time. Its attributes never hold a value.
  static const ObjectKey<Object>& Missing(int key);

 private:
  struct KeyOf {
    int operator()(const IAttributeDefinition* definition) const { return definition->Key(); }
  };

  OrderedTable<const IAttributeDefinition*, int, KeyOf> table;
};

}  // namespace foundation
