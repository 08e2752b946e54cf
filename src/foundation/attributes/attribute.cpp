/*
 * Copies attributes without knowing their value type, and rejects mixing different keys or types.
 */
#include "foundation/attributes/attribute.h"

#include <fmt/format.h>

#include <stdexcept>

namespace foundation {

std::unique_ptr<IAttribute> IAttribute::Clone() const {
  std::unique_ptr<IAttribute> copy = definition->Factory();
  // The version isn't copied: setting a value and an original value takes the copy from 1 to 3.
  copy->Set(*this);
  return copy;
}

void IAttribute::expectSameDefinition(const IAttribute& other) const {
  if (Name() != other.Name()) throw std::invalid_argument("Attribute Names do not match.");
  if (Definition() != other.Definition()) {
    throw std::invalid_argument(fmt::format("Attribute ValueType for  {} does not match: {}",
                                            Definition().ValueType().name(), other.Definition().ValueType().name()));
  }
}

}  // namespace foundation
