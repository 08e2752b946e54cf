#pragma once

#include <string>
#include <utility>

#include "foundation/attributes/attributes.h"

namespace foundation {

// A set that will never change, nor will anything that its values point to. Its JSON text is made once, however often
// the set is written.
class FrozenAttributes final : public ReadOnlyAttributes {
 public:
  explicit FrozenAttributes(ReadOnlyAttributes&& attributes) : ReadOnlyAttributes(std::move(attributes)) {}

 private:
  friend struct Json<ReadOnlyAttributes>;
  mutable std::string text;  // empty until it is first written
};

}  // namespace foundation
