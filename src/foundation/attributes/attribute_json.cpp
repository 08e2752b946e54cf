#include "foundation/attributes/attribute_definitions.h"
#include "foundation/attributes/attributes.h"
#include "foundation/attributes/frozen_attributes.h"
#include "foundation/json/reader.h"
#include "foundation/json/writer.h"

namespace foundation {
namespace {

void write(JsonWriter& writer, const IAttribute& attribute) {
  writer.BeginObject();
  writer.Key("name");
  writer.Int(attribute.Name());
  if (attribute.HasValue()) attribute.Definition().WriteValues(writer, attribute);
  writer.EndObject();
}

// Reads the key of an attribute's JSON object, and returns its definition. If the key is unknown or the object is
// empty, reads the object to its end and returns nullptr.
const IAttributeDefinition* readDefinition(JsonReader& reader, int& key) {
  reader.BeginObject();
  std::string_view member;
  key = 0;
  if (!reader.NextMember(member)) return nullptr;
  if (member != "name") reader.Fail("Unexpected token: " + std::string(member));
  key = reader.Int<int>();
  const IAttributeDefinition* definition = AttributeDefinitions::Definitions().Find(key);
  while (!definition && reader.NextMember(member)) reader.Skip();
  return definition;
}

// Reads the next attribute into the set. If the set already has an attribute with this key, its values are replaced.
void readInto(JsonReader& reader, MutableAttributes& attributes, std::string_view setName) {
  if (reader.Next() != JsonReader::Kind::ObjectBegin) {
    reader.Fail(std::string(setName) + ", expected either ObjectBegin or ArrayEnd");
  }
  int key;
  if (const IAttributeDefinition* definition = readDefinition(reader, key)) {
    attributes.SetAttribute(definition->ReadValues(reader));
  }
}

MutableAttributes read(JsonReader& reader, std::string_view setName) {
  MutableAttributes attributes;
  if (reader.TryNull()) return attributes;
  if (reader.Next() == JsonReader::Kind::ObjectBegin) {
    // An object whose members are attributes; the names of the members don't matter.
    reader.BeginObject();
    std::string_view member;
    while (reader.NextMember(member)) readInto(reader, attributes, setName);
  } else {
    reader.BeginArray();
    while (reader.NextItem()) readInto(reader, attributes, setName);
  }
  return attributes;
}

}  // namespace

void Json<std::shared_ptr<IAttribute>>::Write(JsonWriter& writer, const std::shared_ptr<IAttribute>& attribute) {
  if (attribute) {
    write(writer, *attribute);
  } else {
    writer.Null();
  }
}

void Json<std::shared_ptr<IAttribute>>::Read(JsonReader& reader, std::shared_ptr<IAttribute>& attribute) {
  attribute = nullptr;
  if (reader.TryNull()) return;
  int key;
  const IAttributeDefinition* definition = readDefinition(reader, key);
  attribute = definition ? definition->ReadValues(reader) : AttributeDefinitions::Missing(key).Factory();
}

void Json<ReadOnlyAttributes>::Write(JsonWriter& writer, const ReadOnlyAttributes& attributes) {
  const auto* frozen = dynamic_cast<const FrozenAttributes*>(&attributes);
  if (frozen && !writer.IsIndented()) return writer.Json(frozen->text);
  writer.BeginArray();
  for (const IAttribute& attribute : attributes) {
    if (attribute.HasValue()) write(writer, attribute);
  }
  writer.EndArray();
}

void Json<ReadOnlyAttributes>::Read(JsonReader& reader, ReadOnlyAttributes& attributes) {
  attributes = read(reader, "ReadOnlyAttributes");
}

void Json<MutableAttributes>::Write(JsonWriter& writer, const MutableAttributes& attributes) {
  Json<ReadOnlyAttributes>::Write(writer, attributes);
}

void Json<MutableAttributes>::Read(JsonReader& reader, MutableAttributes& attributes) {
  attributes = read(reader, "MutableAttributes");
}

}  // namespace foundation
