/*
 * Describes the stack modifiers for JSON and looks up what a modifier adds to an attribute.
 */
#include "engine/entities/stack_modifier.h"

#include <algorithm>

#include "foundation/json/json.h"

namespace engine {

// clang-format off
DESCRIBE_RECORD(StackModifierItem, void,
                MEMBER(amount, "amount"),
                MEMBER(attribute, "attribute"),
                MEMBER(persist, "persist"))

DESCRIBE_RECORD(StackModifier, void,
                MEMBER(source, "source"),
                MEMBER(description, "description"),
                MEMBER(modifiers, "modifiers"))
// clang-format on

const StackModifierItem* StackModifier::GetModifierForAttribute(const IAttributeDefinition& definition) const {
  // Items store the attribute's key as a number, so the keys are compared.
  const auto found = std::ranges::find(modifiers, definition.Key(), &StackModifierItem::attribute);
  // Points into `modifiers`, so it is invalid once that vector is reallocated.
  return found == modifiers.end() ? nullptr : &*found;
}

}  // namespace engine
