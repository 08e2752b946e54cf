#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "foundation/attributes/versioned_model.h"

// Attributes: values under a key that fixes their type.
//
//   entity.SetAttribute(KavonAttributes::RemainingActions, 3);
//   int left = entity.GetAttributeValue(KavonAttributes::RemainingActions, 0);
//
// The keys stand in tables (attribute_table.h). Sets of attributes are in attributes.h; entities and content, which
// fall back on the values of a parent, are ObjectAttributes (object_attributes.h).

namespace foundation {

class IAttribute;
class JsonReader;
class JsonWriter;
template <class V>
class Attribute;
template <class T>
struct Json;
template <class K, class V>
class OrderedMap;
template <class T>
class OrderedSet;

// A key, whatever the type of its values. Each is a constant of a key table, and there is one for each key.
class IAttributeDefinition {
 public:
  IAttributeDefinition(const IAttributeDefinition&) = delete;
  IAttributeDefinition& operator=(const IAttributeDefinition&) = delete;

  // The number that stands for the key in saved matches and messages.
  int Key() const { return key; }
  // The name in the key table, for people.
  std::string_view Name() const { return name; }
  virtual const std::type_info& ValueType() const = 0;

  // A new attribute without values.
  virtual std::unique_ptr<IAttribute> Factory() const = 0;

  // For the JSON form of an attribute: its values as members of the object that has begun, and an attribute made of the
  // members that come next, up to the end of their object.
  virtual void WriteValues(JsonWriter& writer, const IAttribute& attribute) const = 0;
  virtual std::unique_ptr<IAttribute> ReadValues(JsonReader& reader) const = 0;
  // The value as a text for people; empty when it is absent.
  virtual std::string ValueAsString(const IAttribute& attribute) const = 0;

  // Two definitions are equal when they have the same key and the same type of values.
  friend bool operator==(const IAttributeDefinition& left, const IAttributeDefinition& right) {
    return &left == &right || (left.key == right.key && left.ValueType() == right.ValueType());
  }

 protected:
  constexpr IAttributeDefinition(int key, std::string_view name) : key(key), name(name) {}
  ~IAttributeDefinition() = default;

 private:
  int key;
  std::string_view name;
};

// An attribute, whatever the type of its values. Its version starts at 1 and goes up by one with each change of one of
// its three values.
class IAttribute : public IVersionedModel {
 public:
  IAttribute(const IAttribute&) = delete;
  IAttribute& operator=(const IAttribute&) = delete;
  // A new attribute with the same values.
  std::unique_ptr<IAttribute> Clone() const;

  const IAttributeDefinition& Definition() const { return *definition; }
  int Name() const { return definition->Key(); }
  std::uint64_t Version() const final { return version; }

  // False when the value is absent. A plain enum never is.
  virtual bool HasValue() const = 0;
  std::string ValueAsString() const { return definition->ValueAsString(*this); }

  // Takes over the three values of another attribute of the same key.
  virtual void Set(const IAttribute& other) = 0;
  // Makes the three values absent (of a plain enum, the member numbered 0).
  virtual void Clear() = 0;

 protected:
  constexpr explicit IAttribute(const IAttributeDefinition& definition) : definition(&definition) {}
  // Throws std::invalid_argument unless the other attribute has the same key and type of values.
  void expectSameDefinition(const IAttribute& other) const;

  std::uint64_t version = 1;

 private:
  const IAttributeDefinition* definition;
};

template <class T>
concept Collection = requires { typename T::value_type; };

// What a value of type V holds, for those who bring a default for the case that it is absent: an int for an optional
// int, the list itself for a shared pointer to a list. Other objects stay behind their pointer.
template <class V>
struct AttributeContent {
  using Type = V;
};
template <class T>
struct AttributeContent<std::optional<T>> {
  using Type = T;
};
template <Collection T>
struct AttributeContent<std::shared_ptr<T>> {
  using Type = T;
};
template <class V>
using ContentOf = typename AttributeContent<V>::Type;

// A value together with its original and its modified value. Who may only look gets it as a const reference, which
// shows every later change.
//
// V is a std::optional, an enum, an identifier or a std::shared_ptr. Objects are compared by identity: a new list
// counts as a change even when it is equal to the old one, and changing a list in place does not.
template <class V>
class Attribute final : public IAttribute {
  static_assert(!std::is_arithmetic_v<V>, "A number or truth value may be absent: use std::optional");

 public:
  constexpr explicit Attribute(const IAttributeDefinition& definition) : IAttribute(definition) {}

  // Where only one of value and original value is given, it stands for both.
  Attribute(const IAttributeDefinition& definition, V givenValue, V givenOriginalValue, V givenModValue)
      : IAttribute(definition),
        value(std::move(givenValue)),
        originalValue(std::move(givenOriginalValue)),
        modValue(std::move(givenModValue)) {
    if (value == V()) {
      value = originalValue;
    } else if (originalValue == V()) {
      originalValue = value;
    }
  }

  const V& Value() const { return value; }
  const V& OriginalValue() const { return originalValue; }
  const V& ModValue() const { return modValue; }
  void SetValue(V newValue) { store(value, std::move(newValue)); }
  void SetOriginalValue(V newValue) { store(originalValue, std::move(newValue)); }
  void SetModValue(V newValue) { store(modValue, std::move(newValue)); }

  // What the value holds, or the default when it is absent.
  ContentOf<V> ValueOr(ContentOf<V> defaultValue) const {
    if constexpr (std::same_as<ContentOf<V>, V>) {
      return IsPresent(value) ? value : std::move(defaultValue);
    } else {
      return IsPresent(value) ? *value : std::move(defaultValue);
    }
  }

  bool HasValue() const override { return IsPresent(value); }

  void Set(const IAttribute& other) override {
    if (&other == this) return;
    expectSameDefinition(other);
    const auto& source = static_cast<const Attribute&>(other);
    SetValue(source.value);
    SetOriginalValue(source.originalValue);
    SetModValue(source.modValue);
  }

  void Clear() override {
    SetValue(V());
    SetOriginalValue(V());
    SetModValue(V());
  }

  static bool IsPresent(const V& value) { return std::is_enum_v<V> || value != V(); }

 private:
  void store(V& slot, V newValue) {
    if (slot == newValue) return;
    slot = std::move(newValue);
    ++version;
  }

  V value{};
  V originalValue{};
  V modValue{};
};

// A key for values of type V.
template <class V>
class AttributeDefinition final : public IAttributeDefinition {
 public:
  constexpr AttributeDefinition(int key, std::string_view name) : IAttributeDefinition(key, name), unset(*this) {}

  const std::type_info& ValueType() const override { return typeid(V); }

  std::unique_ptr<IAttribute> Factory() const override { return std::make_unique<Attribute<V>>(*this); }
  // With the value as the original value too, and no modified value.
  std::unique_ptr<Attribute<V>> Factory(V value) const { return Factory(std::move(value), V(), V()); }
  std::unique_ptr<Attribute<V>> Factory(V value, V originalValue, V modValue) const {
    return std::make_unique<Attribute<V>>(*this, std::move(value), std::move(originalValue), std::move(modValue));
  }

  // The attribute that stands for one that nobody has set. It never changes.
  const Attribute<V>& Unset() const { return unset; }

  // The attribute with its type, which must be this key's: std::bad_cast is thrown when another definition of the same
  // number has made it.
  const Attribute<V>& Typed(const IAttribute& attribute) const {
    if (attribute.Definition() != *this) throw std::bad_cast();
    return static_cast<const Attribute<V>&>(attribute);
  }
  Attribute<V>& Typed(IAttribute& attribute) const {
    return const_cast<Attribute<V>&>(Typed(std::as_const(attribute)));
  }

  void WriteValues(JsonWriter& writer, const IAttribute& attribute) const override;
  std::unique_ptr<IAttribute> ReadValues(JsonReader& reader) const override;
  std::string ValueAsString(const IAttribute& attribute) const override;

 private:
  Attribute<V> unset;
};

// An attribute as the member of a record. One without a value is written too: it says that the value has gone.
template <>
struct Json<std::shared_ptr<IAttribute>> {
  static bool IsAbsent(const std::shared_ptr<IAttribute>& attribute) { return !attribute; }
  static void Write(JsonWriter& writer, const std::shared_ptr<IAttribute>& attribute);
  static void Read(JsonReader& reader, std::shared_ptr<IAttribute>& attribute);
};

// The kinds of keys, as tables name them.
template <class V>
using ValueKey = AttributeDefinition<V>;  // an identifier, which has its own "none", or an enum that is never absent
using BoolKey = AttributeDefinition<std::optional<bool>>;
using IntKey = AttributeDefinition<std::optional<int>>;
using TextKey = AttributeDefinition<std::optional<std::string>>;
template <class E>
using EnumKey = AttributeDefinition<std::optional<E>>;
template <class T>
using ListKey = AttributeDefinition<std::shared_ptr<std::vector<T>>>;
template <class T>
using SetKey = AttributeDefinition<std::shared_ptr<OrderedSet<T>>>;
template <class K, class V>
using MapKey = AttributeDefinition<std::shared_ptr<OrderedMap<K, V>>>;
template <class T>
using ObjectKey = AttributeDefinition<std::shared_ptr<T>>;

}  // namespace foundation
