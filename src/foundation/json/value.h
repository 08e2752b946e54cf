#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "foundation/json/json.h"

namespace foundation {

// A value of any type, for data whose type only the sender and the receiver know. Identifiers and enums are held as
// texts. Writing a value to JSON and reading it again doesn't change it, except that a number may get another type, and
// an object that isn't a message becomes a map.
class Value {
 public:
  using List = std::vector<Value>;
  using Map = OrderedMap<std::string, Value>;

  // These functions are defined in the source file, because nearly every file includes this class, and its variant is
  // slow to compile.
  Value();
  Value(const Value& other);
  Value(Value&& other) noexcept;
  Value& operator=(const Value& other);
  Value& operator=(Value&& other) noexcept;
  ~Value();

  Value(std::nullptr_t) : Value() {}
  Value(bool value) : held(value) {}
  Value(std::int32_t value) : held(value) {}
  Value(std::int64_t value) : held(value) {}
  Value(double value) : held(value) {}
  Value(std::string value);
  Value(std::string_view value) : Value(std::string(value)) {}
  Value(const char* value) : Value(std::string(value)) {}
  Value(const TypedID& id);
  template <NamedEnum E>
  Value(E value) : Value(EnumUtil::ToString(value)) {}
  Value(List values);
  Value(Map values);
  Value(ObjectPtr object);
  template <std::derived_from<Object> T>
  Value(std::shared_ptr<T> object) : Value(ObjectPtr(std::move(object))) {}

  bool IsNull() const { return held.index() == 0; }
  // Returns what is held if it is a T, else nullptr: `if (const int* amount = value.As<int>())`.
  template <class T>
  const T* As() const {
    return std::get_if<T>(&held);
  }
  template <class T>
  T* As() {
    return std::get_if<T>(&held);
  }
  // Returns the object that is held if it is a T, else nullptr.
  template <class T>
  std::shared_ptr<T> AsObject() const {
    const ObjectPtr* object = std::get_if<ObjectPtr>(&held);
    return object ? std::dynamic_pointer_cast<T>(*object) : nullptr;
  }

  // Objects are only equal if they are the same object.
  friend bool operator==(const Value& left, const Value& right);

 private:
  friend struct Json<Value>;

  std::variant<std::monostate, bool, std::int32_t, std::int64_t, double, std::string, List, Map, ObjectPtr> held;
};

template <>
struct Json<Value> {
  static bool IsAbsent(const Value& value) { return value.IsNull(); }
  static void Write(JsonWriter& writer, const Value& value);
  // A message is read as an object of its class, any other JSON object as a map.
  static void Read(JsonReader& reader, Value& value);
};

}  // namespace foundation
