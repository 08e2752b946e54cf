/*
 * Keeps attributes in a vector of owned objects, beside an index from key to position. Lookups go
 * through the index and insertions through add(), which keeps the two in step. Later writes change
 * the attribute in place, so references to it stay valid.
 */
#include "foundation/attributes/attributes.h"

#include "foundation/attributes/attribute_definitions.h"

namespace foundation {

ReadOnlyAttributes::ReadOnlyAttributes(const ReadOnlyAttributes& other) {
  for (const IAttribute& attribute : other) add(attribute.Clone());
}

IAttribute& ReadOnlyAttributes::add(std::unique_ptr<IAttribute> attribute) {
  // The size is read before the insertion, since the index expects the number of earlier keys: the
  // third attribute gets position 2.
  index.Append(attribute->Name(), attributes.size());
  return *attributes.emplace_back(std::move(attribute));
}

const IAttribute& MutableAttributes::GetAttribute(int key) {
  if (const IAttribute* own = find(key)) return *own;
  if (const IAttributeDefinition* definition = AttributeDefinitions::Definitions().Find(key)) {
    return add(definition->Factory());
  }
  return AttributeDefinitions::Missing(key).Unset();
}

void MutableAttributes::SetAttribute(const IAttribute& attribute) {
  if (IAttribute* own = find(attribute.Name())) {
    own->Set(attribute);
  } else if (AttributeDefinitions::Definitions().Find(attribute.Name())) {
    add(attribute.Clone());
  }
}

void MutableAttributes::SetAttribute(std::unique_ptr<IAttribute> attribute) {
  if (IAttribute* own = find(attribute->Name())) {
    own->Set(*attribute);
  } else {
    add(std::move(attribute));
  }
}

void MutableAttributes::ClearAttribute(const IAttributeDefinition& definition) {
  if (IAttribute* own = find(definition.Key())) own->Clear();
}

void MutableAttributes::Clear() {
  for (const auto& attribute : attributes) attribute->Clear();
}

void MutableAttributes::UpdateWith(const ReadOnlyAttributes& other) {
  for (const IAttribute& attribute : other) SetAttribute(attribute);
}

void MutableAttributes::ReplaceWith(const ReadOnlyAttributes& other) {
  // Without this check, Clear() would erase the very values that are to be copied.
  if (&other == this) return;
  // Clearing keeps the entries, so attributes missing from `other` remain in the set without
  // values.
  Clear();
  UpdateWith(other);
}

IAttribute& MutableAttributes::obtain(const IAttributeDefinition& definition) {
  IAttribute* own = find(definition.Key());
  return own ? *own : add(definition.Factory());
}

}  // namespace foundation
