#pragma once

#include <array>
#include <concepts>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "foundation/json/reader.h"
#include "foundation/json/writer.h"
#include "foundation/util/enum_names.h"
#include "foundation/util/ordered_map.h"

namespace foundation {

// Converts values of type T to and from JSON. A type with a JSON format of its own specializes this template:
//
//   static void Write(JsonWriter& writer, const T& value);
//   static void Read(JsonReader& reader, T& value);
//   static bool IsAbsent(const T& value);        // optional: an absent member isn't written
//
// There are specializations below for numbers, texts, enums and flags (by name), identifiers (by their text),
// optionals, vectors, sets, pairs (as two items), maps (as objects) and described classes.
template <class T>
struct Json;

// Converts the keys of a map to and from the member names of a JSON object.
template <class K>
struct JsonKey;

template <class T>
bool IsAbsent(const T& value) {
  if constexpr (requires { Json<T>::IsAbsent(value); }) {
    return Json<T>::IsAbsent(value);
  } else {
    return false;
  }
}

namespace JSON {

// Returns the JSON text of any value.
template <class T>
std::string ToJSON(const T& value, JsonWriter::Layout layout = JsonWriter::Layout::Compact) {
  JsonWriter writer(layout);
  Json<T>::Write(writer, value);
  return writer.Result();
}

// Reads a value. Throws JsonError, which says what is wrong and where, or std::invalid_argument for a faulty GUID.
template <class T>
T Parse(std::string_view text) {
  JsonReader reader(text);
  T value{};
  Json<T>::Read(reader, value);
  return value;
}

// Returns false, and doesn't change `value`, if the text can't be read, for whatever reason.
template <class T>
bool TryDeserialize(std::string_view text, T& value) {
  try {
    value = Parse<T>(text);
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

// Returns the object in the text, or nullptr if it can't be read.
template <class T>
std::shared_ptr<T> Deserialize(std::string_view text) {
  std::shared_ptr<T> object;
  TryDeserialize(text, object);
  return object;
}

// Escapes the characters that have a meaning in a URL. Spaces, double quotes and letters of any language stay.
std::string URLEncode(std::string_view text);

}  // namespace JSON

// The classes that a JSON text can refer to by name. Each library registers its own at start-up, in a fixed order; a
// second class of the same kind and name is an error.
namespace classes {

void Register(const ClassInfo& info);
template <class... T>
void Register() {
  (Register(T::Description()), ...);
}
const ClassInfo* FindMessage(std::string_view name);
const ClassInfo* FindHinted(std::string_view name);

}  // namespace classes

// These functions write, read and create objects of classes that have a ClassInfo.
void WriteObject(JsonWriter& writer, const ClassInfo& info, const void* object);
void ReadObject(JsonReader& reader, const ClassInfo& info, void* object);
// Creates and reads the next object. If the text names a class that derives from `info`, an object of that class is
// created, else one of the class `info`. Fails if `info` is ClassKind::Hinted and the text names no known class.
ObjectPtr MakeObject(JsonReader& reader, const ClassInfo& info);
// Creates and reads the next message. If the next value isn't a known message, returns nullptr and reads nothing.
ObjectPtr MakeMessage(JsonReader& reader);

template <class Self, auto Field>
MemberInfo MemberOf(std::string_view name) {
  using T = std::remove_cvref_t<decltype(std::declval<Self>().*Field)>;
  return {name,
          [](JsonWriter& writer, std::string_view name, const void* object) {
            const T& value = static_cast<const Self*>(object)->*Field;
            if (IsAbsent(value)) return;
            writer.Key(name);
            Json<T>::Write(writer, value);
          },
          [](JsonReader& reader, void* object) { Json<T>::Read(reader, static_cast<Self*>(object)->*Field); }};
}

template <class Self, auto Get, auto Set>
MemberInfo PropertyOf(std::string_view name) {
  using T = std::remove_cvref_t<decltype((std::declval<Self&>().*Get)())>;
  return {name,
          [](JsonWriter& writer, std::string_view name, const void* object) {
            const T& value = (const_cast<Self*>(static_cast<const Self*>(object))->*Get)();
            if (IsAbsent(value)) return;
            writer.Key(name);
            Json<T>::Write(writer, value);
          },
          [](JsonReader& reader, void* object) {
            Self& self = *static_cast<Self*>(object);
            T value = (self.*Get)();
            Json<T>::Read(reader, value);
            (self.*Set)(std::move(value));
          }};
}

// For decltype: the parameter type of a member function that has one parameter.
template <class R, class Self, class P>
std::remove_cvref_t<P> ParameterOf(R (Self::*)(P));
template <class R, class Self, class P>
std::remove_cvref_t<P> ParameterOf(R (Self::*)(P) const);

template <class Self, auto Function>
MemberInfo OperationOf(std::string_view name) {
  return {name, [](JsonWriter&, std::string_view, const void*) {},
          [](JsonReader& reader, void* object) {
            Self& self = *static_cast<Self*>(object);
            if constexpr (requires { (self.*Function)(); }) {
              reader.Skip();
              (self.*Function)();
            } else {
              decltype(ParameterOf(Function)) value{};
              Json<decltype(value)>::Read(reader, value);
              (self.*Function)(std::move(value));
            }
          },
          true};
}

// Scalars. Reading null makes a TypedID or an optional empty, and doesn't change booleans, numbers, texts and enums.

template <>
struct Json<bool> {
  static void Write(JsonWriter& writer, bool value) { writer.Bool(value); }
  static void Read(JsonReader& reader, bool& value) {
    if (!reader.TryNull()) value = reader.Bool();
  }
};

template <std::integral T>
struct Json<T> {
  static void Write(JsonWriter& writer, T value) {
    if constexpr (std::is_signed_v<T>) {
      writer.Int(value);
    } else {
      writer.UInt(value);
    }
  }
  static void Read(JsonReader& reader, T& value) {
    if (!reader.TryNull()) value = reader.Int<T>();
  }
};

template <>
struct Json<float> {
  static void Write(JsonWriter& writer, float value) { writer.Float(value); }
  static void Read(JsonReader& reader, float& value) {
    if (!reader.TryNull()) value = static_cast<float>(reader.Double());
  }
};

template <>
struct Json<double> {
  static void Write(JsonWriter& writer, double value) { writer.Double(value); }
  static void Read(JsonReader& reader, double& value) {
    if (!reader.TryNull()) value = reader.Double();
  }
};

template <>
struct Json<std::string> {
  static void Write(JsonWriter& writer, const std::string& value) { writer.Text(value); }
  static void Read(JsonReader& reader, std::string& value) {
    if (!reader.TryNull()) value = reader.Text();
  }
};

template <NamedEnum E>
struct Json<E> {
  static void Write(JsonWriter& writer, E value) { writer.Text(EnumUtil::ToString(value)); }
  static void Read(JsonReader& reader, E& value) {
    if (reader.TryNull()) return;
    if (reader.Next() != JsonReader::Kind::Text) {
      value = static_cast<E>(reader.Int<int>());
    } else if (auto named = EnumUtil::FromString<E>(reader.TextAt(0))) {
      value = *named;
      reader.Skip();
    } else {
      reader.Fail("No member of " + std::string(EnumNames<E>.type) + " has this name");
    }
  }
};

template <>
struct Json<Guid> {
  static void Write(JsonWriter& writer, const Guid& value) {
    const std::array<char, 36> characters = value.Characters();
    writer.Text({characters.data(), characters.size()});
  }
  static void Read(JsonReader& reader, Guid& value) { value = Guid(reader.PlainText()); }
};

template <std::derived_from<TypedID> T>
struct Json<T> {
  static bool IsAbsent(const T& value) { return value.IsNone(); }
  static void Write(JsonWriter& writer, const T& value) {
    if (!value.IsNone()) {
      Json<Guid>::Write(writer, value.Value());
    } else {
      writer.Null();
    }
  }
  static void Read(JsonReader& reader, T& value) { value = reader.TryNull() ? T() : T(reader.PlainText()); }
};

template <class T>
struct Json<std::optional<T>> {
  static bool IsAbsent(const std::optional<T>& value) { return !value; }
  static void Write(JsonWriter& writer, const std::optional<T>& value) {
    if (value) {
      Json<T>::Write(writer, *value);
    } else {
      writer.Null();
    }
  }
  static void Read(JsonReader& reader, std::optional<T>& value) {
    if (reader.TryNull()) {
      value.reset();
    } else {
      Json<T>::Read(reader, value.emplace());
    }
  }
};

// Collections.

template <class T>
struct Json<std::vector<T>> {
  static void Write(JsonWriter& writer, const std::vector<T>& values) {
    writer.BeginArray();
    for (const T& value : values) Json<T>::Write(writer, value);
    writer.EndArray();
  }
  static void Read(JsonReader& reader, std::vector<T>& values) {
    values.clear();
    if (reader.TryNull()) return;
    reader.BeginArray();
    while (reader.NextItem()) {
      T value{};
      Json<T>::Read(reader, value);
      values.push_back(std::move(value));
    }
  }
};

template <class T>
struct Json<OrderedSet<T>> {
  static void Write(JsonWriter& writer, const OrderedSet<T>& values) {
    writer.BeginArray();
    for (const T& value : values) Json<T>::Write(writer, value);
    writer.EndArray();
  }
  static void Read(JsonReader& reader, OrderedSet<T>& values) {
    std::vector<T> items;
    Json<std::vector<T>>::Read(reader, items);
    values = OrderedSet<T>(items.begin(), items.end());
  }
};

template <class First, class Second>
struct Json<std::pair<First, Second>> {
  static void Write(JsonWriter& writer, const std::pair<First, Second>& pair) {
    writer.BeginArray();
    Json<First>::Write(writer, pair.first);
    Json<Second>::Write(writer, pair.second);
    writer.EndArray();
  }
  static void Read(JsonReader& reader, std::pair<First, Second>& pair) {
    reader.BeginArray();
    if (reader.NextItem()) Json<First>::Read(reader, pair.first);
    if (reader.NextItem()) Json<Second>::Read(reader, pair.second);
    if (reader.NextItem()) reader.Fail("A pair has two items");
  }
};

template <>
struct JsonKey<std::string> {
  static const std::string& Text(const std::string& key) { return key; }
  static std::string Read(std::string_view text) { return std::string(text); }
};

template <std::integral K>
struct JsonKey<K> {
  static std::string Text(K key) { return std::to_string(key); }
  static K Read(std::string_view text) {
    JsonReader reader(text);
    return reader.Int<K>();
  }
};

// An enum as a key of a map. A name that isn't in the enum is read as -1, so never use such a key as an index.
template <NamedEnum K>
struct JsonKey<K> {
  static std::string Text(K key) { return EnumUtil::ToString(key); }
  static K Read(std::string_view text) { return EnumUtil::TryParse<K>(text).value_or(static_cast<K>(-1)); }
};

template <std::derived_from<TypedID> K>
struct JsonKey<K> {
  static std::string Text(const K& key) { return key.ToString(); }
  static K Read(std::string_view text) { return K(text); }
};

// A map is written as an object. It can also be read from an array of pairs, in which no key may occur twice.
template <class K, class V>
struct Json<OrderedMap<K, V>> {
  static void Write(JsonWriter& writer, const OrderedMap<K, V>& map) {
    writer.BeginObject();
    for (const auto& [key, value] : map) {
      writer.KeyOf(JsonKey<K>::Text(key));
      Json<V>::Write(writer, value);
    }
    writer.EndObject();
  }
  static void Read(JsonReader& reader, OrderedMap<K, V>& map) {
    map.clear();
    if (reader.TryNull()) return;
    if (reader.Next() == JsonReader::Kind::ArrayBegin) return readPairs(reader, map);
    reader.BeginObject();
    std::string_view name;
    while (reader.NextMember(name)) {
      V value{};
      Json<V>::Read(reader, value);
      map[JsonKey<K>::Read(name)] = std::move(value);
    }
  }

 private:
  static void readPairs(JsonReader& reader, OrderedMap<K, V>& map) {
    reader.BeginArray();
    while (reader.NextItem()) {
      std::pair<K, V> entry;
      Json<std::pair<K, V>>::Read(reader, entry);
      if (!map.try_emplace(entry.first, std::move(entry.second)).second) reader.Fail("This key stands twice");
    }
  }
};

// Classes with a ClassInfo, held as a value or by a shared pointer.

template <Described T>
struct Json<T> {
  static void Write(JsonWriter& writer, const T& value) {
    if constexpr (std::derived_from<T, Object>) {
      WriteObject(writer, value.Class(), &value);
    } else {
      WriteObject(writer, T::Description(), &value);
    }
  }
  static void Read(JsonReader& reader, T& value) {
    if (!reader.TryNull()) ReadObject(reader, T::Description(), &value);
  }
  // Creates and reads the next object, which may be of a derived class.
  static std::shared_ptr<T> Make(JsonReader& reader)
    requires std::derived_from<T, Object>
  {
    return std::static_pointer_cast<T>(MakeObject(reader, T::Description()));
  }
};

template <class T>
struct Json<std::shared_ptr<T>> {
  static bool IsAbsent(const std::shared_ptr<T>& value) { return !value; }

  static void Write(JsonWriter& writer, const std::shared_ptr<T>& value) {
    if (!value || !writer.Enter(value.get())) return writer.Null();
    if constexpr (isInterface) {
      const auto& object = dynamic_cast<const Object&>(*value);
      WriteObject(writer, object.Class(), dynamic_cast<const void*>(&object));
    } else {
      Json<T>::Write(writer, *value);
    }
    writer.Leave();
  }

  static void Read(JsonReader& reader, std::shared_ptr<T>& value) {
    if (reader.TryNull()) {
      value = nullptr;
    } else if constexpr (isInterface) {
      value = std::dynamic_pointer_cast<T>(MakeMessage(reader));
      if (!value) reader.Fail("Expected a message of another kind");
    } else if constexpr (requires { Json<T>::Make(reader); }) {
      value = Json<T>::Make(reader);
    } else {
      value = std::make_shared<T>();
      Json<T>::Read(reader, *value);
    }
  }

 private:
  // Whether T is an interface that messages implement. The actual class is then determined at run time.
  static constexpr bool isInterface = std::is_abstract_v<T> && !Described<T>;
};

}  // namespace foundation
