#include "foundation/attributes/attributes.h"

#include "foundation/attributes/attribute_definitions.h"
#include "foundation/json/json.h"

namespace foundation {
namespace {

std::unique_ptr<IAttribute> copyOf(const IAttribute& attribute) {
  std::unique_ptr<IAttribute> copy = attribute.Definition().Factory();
  copy->Set(attribute);
  return copy;
}

void write(JsonWriter& writer, const IAttribute& attribute) {
  writer.BeginObject();
  writer.Key("name");
  writer.Int(attribute.Name());
  if (attribute.HasValue()) attribute.Definition().WriteValues(writer, attribute);
  writer.EndObject();
}

// Reads the key that an attribute's object begins with. None for an unknown one, whose object has been passed over.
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

// Takes in the attribute that comes next. One that is there already takes over its values.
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
  if (reader.Next() == JsonReader::Kind::ObjectBegin) {
    // An object of attributes under any names.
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

ReadOnlyAttributes::ReadOnlyAttributes(const ReadOnlyAttributes& other) {
  for (const IAttribute& attribute : other) add(copyOf(attribute));
}

IAttribute& ReadOnlyAttributes::add(std::unique_ptr<IAttribute> attribute) {
  IAttribute& added = *attribute;
  table.Append({added.Name(), std::move(attribute)});
  return added;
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
    add(copyOf(attribute));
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
  for (const Entry& entry : table.Items()) entry.attribute->Clear();
}

void MutableAttributes::UpdateWith(const ReadOnlyAttributes& other) {
  for (const IAttribute& attribute : other) SetAttribute(attribute);
}

void MutableAttributes::ReplaceWith(const ReadOnlyAttributes& other) {
  if (&other == this) return;
  Clear();
  UpdateWith(other);
}

IAttribute& MutableAttributes::obtain(const IAttributeDefinition& definition) {
  IAttribute* own = find(definition.Key());
  return own ? *own : add(definition.Factory());
}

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
