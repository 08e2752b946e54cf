#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "foundation/json/json.h"

namespace foundation {

// A value of any kind, for the places where only the sender and the receiver know what stands there. What it holds
// after a journey through JSON is what it held before; identifiers, enums and the like travel as their texts.
class Value {
 public:
  using List = std::vector<Value>;
  using Map = OrderedMap<std::string, Value>;

  Value() = default;
  Value(std::nullptr_t) {}
  Value(bool value) : held(value) {}
  Value(std::int32_t value) : held(value) {}
  Value(std::int64_t value) : held(value) {}
  Value(double value) : held(value) {}
  Value(std::string value) : held(std::move(value)) {}
  Value(std::string_view value) : held(std::string(value)) {}
  Value(const char* value) : held(std::string(value)) {}
  Value(const TypedID& id) {
    if (id) held = id.ToString();
  }
  template <NamedEnum E>
  Value(E value) : held(EnumUtil::ToString(value)) {}
  Value(List values) : held(std::move(values)) {}
  Value(Map values) : held(std::move(values)) {}
  template <std::derived_from<Object> T>
  Value(std::shared_ptr<T> object) {
    if (object) held = ObjectPtr(std::move(object));
  }

  bool IsNull() const { return held.index() == 0; }
  // What is held, when it is a T: `if (const int* amount = value.As<int>())`.
  template <class T>
  const T* As() const {
    return std::get_if<T>(&held);
  }
  template <class T>
  T* As() {
    return std::get_if<T>(&held);
  }
  // The object held, when it is a T; else none.
  template <class T>
  std::shared_ptr<T> AsObject() const {
    const ObjectPtr* object = std::get_if<ObjectPtr>(&held);
    return object ? std::dynamic_pointer_cast<T>(*object) : nullptr;
  }

  // Objects are equal when they are the same one.
  friend bool operator==(const Value& left, const Value& right) { return left.held == right.held; }

 private:
  friend struct Json<Value>;

  std::variant<std::monostate, bool, std::int32_t, std::int64_t, double, std::string, List, Map, ObjectPtr> held;
};

template <>
struct Json<Value> {
  static bool IsAbsent(const Value& value) { return value.IsNull(); }
  static void Write(JsonWriter& writer, const Value& value);
  // A message reads as its object, any other object as a map.
  static void Read(JsonReader& reader, Value& value);
};

}  // namespace foundation
