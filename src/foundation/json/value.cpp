/*
 * Converts a Value to JSON and back. Writing visits the alternative that is held and passes it to
 * the Json specialization of its type; for lists and maps, that leads back here for their items.
 * Reading chooses the alternative from the kind of the next JSON value.
 */
#include "foundation/json/value.h"

#include <limits>

namespace foundation {
namespace {

struct Write {
  JsonWriter& writer;

  void operator()(std::monostate) const { writer.Null(); }
  template <class T>
  void operator()(const T& value) const {
    Json<T>::Write(writer, value);
  }
};

}  // namespace

Value::Value() = default;
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;

Value::Value(std::string value) : held(std::move(value)) {}
Value::Value(List values) : held(std::move(values)) {}
Value::Value(Map values) : held(std::move(values)) {}
// An identifier that is none leaves the variant at its first alternative, so IsNull() is true. The
// constructor for objects does the same with a null pointer.
Value::Value(const TypedID& id) {
  if (!id.IsNone()) held = id.ToString();
}
Value::Value(ObjectPtr object) {
  if (object) held = std::move(object);
}

bool operator==(const Value& left, const Value& right) { return left.held == right.held; }

void Json<Value>::Write(JsonWriter& writer, const Value& value) { std::visit(foundation::Write{writer}, value.held); }

void Json<Value>::Read(JsonReader& reader, Value& value) {
  switch (reader.Next()) {
    case JsonReader::Kind::Bool:
      value = reader.Bool();
      break;
    case JsonReader::Kind::Double:
      value = reader.Double();
      break;
    case JsonReader::Kind::Text:
      value = reader.Text();
      break;
    case JsonReader::Kind::Int: {
      auto number = reader.Int<std::int64_t>();
      // Narrowing must not change the number: 5 is held as 32 bits, where As<int>() finds it. But
      // 3000000000 would become -1294967296, so it stays at 64 bits.
      bool isShort = number == static_cast<std::int32_t>(number);
      value = isShort ? Value(static_cast<std::int32_t>(number)) : Value(number);
      break;
    }
    case JsonReader::Kind::ArrayBegin:
      Json<Value::List>::Read(reader, value.held.emplace<Value::List>());
      break;
    case JsonReader::Kind::ObjectBegin:
      if (ObjectPtr message = MakeMessage(reader)) {
        value = message;
      } else {
        Json<Value::Map>::Read(reader, value.held.emplace<Value::Map>());
      }
      break;
    default:
      value = Value();
      reader.Skip();
  }
}

}  // namespace foundation
