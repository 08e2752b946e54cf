/*
 * Turns a table of keys into constants and a list of pointers to them, and implements how a typed
 * key writes, reads and prints its attribute. The table is expanded twice, once for the
 * definitions and once for the list, so both have the same order.
 */
#pragma once

#include "foundation/attributes/attribute_table.h"
#include "foundation/json/json.h"

// Defines the attribute keys that a table lists. Belongs in a source file; attribute_table.h explains how to write a
// table.
#define DEFINE_ATTRIBUTES(TABLE)                                                                 \
  TABLE(DEFINE_ATTRIBUTE)                                                                        \
  std::span<const ::foundation::IAttributeDefinition* const> DefinitionsList() {                 \
    static constexpr const ::foundation::IAttributeDefinition* list[] = {TABLE(LIST_ATTRIBUTE)}; \
    return list;                                                                                 \
  }

// With constinit, a key that needed initialization at run time would not compile.
#define DEFINE_ATTRIBUTE(name, number, ...) constinit const __VA_ARGS__ name(number, #name);
// The comma left after the last entry is allowed in an initializer list.
#define LIST_ATTRIBUTE(name, number, ...) &name,

namespace foundation {

template <class V>
void AttributeDefinition<V>::WriteValues(JsonWriter& writer, const IAttribute& attribute) const {
  auto write = [&](std::string_view member, const V& value) {
    // An absent value is left out altogether, and ReadValues() then keeps V{} for it.
    if (!Attribute<V>::IsPresent(value)) return;
    writer.Key(member);
    Json<V>::Write(writer, value);
  };
  const Attribute<V>& typed = Typed(attribute);
  write("value", typed.Value());
  write("modValue", typed.ModValue());
  write("originalValue", typed.OriginalValue());
}

template <class V>
std::unique_ptr<IAttribute> AttributeDefinition<V>::ReadValues(JsonReader& reader) const {
  V value{};
  V originalValue{};
  V modValue{};
  std::string_view member;
  // Members may come in any order, so the attribute is only built after the last one.
  while (reader.NextMember(member)) {
    if (member == "value") {
      Json<V>::Read(reader, value);
    } else if (member == "originalValue") {
      Json<V>::Read(reader, originalValue);
    } else if (member == "modValue") {
      Json<V>::Read(reader, modValue);
    } else {
      reader.Fail("Unexpected token: " + std::string(member));
    }
  }
  return Factory(std::move(value), std::move(originalValue), std::move(modValue));
}

template <class V>
std::string AttributeDefinition<V>::ValueAsString(const IAttribute& attribute) const {
  if (!attribute.HasValue()) return {};
  // In JSON, texts, names of enums and identifiers have quotes; here they are removed.
  const std::string json = JSON::ToJSON(Typed(attribute).Value());
  // The text "Fox" loses its quotes, while 5 is returned as it is. Parsing, rather than cutting
  // off the quotes, also resolves escapes.
  return json.starts_with('"') ? JSON::Parse<std::string>(json) : json;
}

}  // namespace foundation
