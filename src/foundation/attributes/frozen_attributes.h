#pragma once

#include <string>
#include <utility>

#include "foundation/attributes/attributes.h"

namespace foundation {

// A set of attributes that will never change, together with its JSON text. When the set is written as compact JSON,
// this text is copied. So objects that the values point to are written as they were when the set was made, even if they
// have changed since.
class FrozenAttributes final : public ReadOnlyAttributes {
 public:
  FrozenAttributes(std::string text, ReadOnlyAttributes&& attributes)
      : ReadOnlyAttributes(std::move(attributes)), text(std::move(text)) {}

  const std::string text;
};

}  // namespace foundation
