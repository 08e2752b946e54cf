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
