#pragma once

#include <string>
#include <utility>

#include "foundation/attributes/attributes.h"

namespace foundation {

// A set that will never change. Its JSON text is made at once and only once, so a record behind one of its values that
// is changed later is still written as it was.
class FrozenAttributes final : public ReadOnlyAttributes {
 public:
  FrozenAttributes(std::string text, ReadOnlyAttributes&& attributes)
      : ReadOnlyAttributes(std::move(attributes)), text(std::move(text)) {}

  const std::string text;
};

}  // namespace foundation
