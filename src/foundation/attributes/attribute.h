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

// An attribute is a value with a key, which determines the type of the value.
//
//   entity.SetAttribute(KavonAttributes::RemainingActions, 3);
//   int left = entity.GetAttributeValue(KavonAttributes::RemainingActions, 0);
//
// The keys are defined in tables (attribute_table.h). Sets of attributes are in attributes.h. Entities and content are
// ObjectAttributes (object_attributes.h), which read missing attributes from a parent.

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

// The key of an attribute, whatever the type of its value. Each key is defined once, as a constant in a key table.
class IAttributeDefinition {
 public:
  IAttributeDefinition(const IAttributeDefinition&) = delete;
  IAttributeDefinition& operator=(const IAttributeDefinition&) = delete;

  // The number that stands for the key in saved matches and messages.
  int Key() const { return key; }
  // The name of the constant, such as "PlayerTurnTimer".
  std::string_view Name() const { return name; }
  virtual const std::type_info& ValueType() const = 0;

  // A new attribute without values.
  virtual std::unique_ptr<IAttribute> Factory() const = 0;

  // These functions are for the JSON form of an attribute. WriteValues() writes its values as members of the current
  // object. ReadValues() makes an attribute from the remaining members of the current object, and reads the end of the
  // object, too.
  virtual void WriteValues(JsonWriter& writer, const IAttribute& attribute) const = 0;
  virtual std::unique_ptr<IAttribute> ReadValues(JsonReader& reader) const = 0;
  // The value as a text; empty when it is absent.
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

// An attribute, whatever the type of its value. Its version starts at 1, and grows by one with each change of its
// value, original value or modified value.
class IAttribute : public IVersionedModel {
 public:
  IAttribute(const IAttribute&) = delete;
  IAttribute& operator=(const IAttribute&) = delete;
  // A new attribute with the same values.
  std::unique_ptr<IAttribute> Clone() const;

  const IAttributeDefinition& Definition() const { return *definition; }
  int Name() const { return definition->Key(); }
  std::uint64_t Version() const final { return version; }

  // Returns false if the value is absent. A plain enum is never absent.
  virtual bool HasValue() const = 0;
  std::string ValueAsString() const { return definition->ValueAsString(*this); }

  // Copies the value, original value and modified value of another attribute with the same key.
  virtual void Set(const IAttribute& other) = 0;
  // Makes the value, original value and modified value absent. Plain enums can't be absent, and get the member with the
  // number 0.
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

// The type that ValueOr() takes and returns for an attribute of type V. For std::optional<int> it is int, and for a
// shared pointer to a list it is the list itself. For an identifier, an enum or a pointer to another object it is V.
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

// An attribute that holds three values of type V: the value itself, and an original and a modified value, which are
// only stored and passed on. Code that may only read the attribute gets a const reference, which shows every later
// change.
//
// V is a std::optional, an enum, an identifier or a std::shared_ptr. Objects are compared by identity: a new list
// counts as a change even when it is equal to the old one, and changing a list in place does not.
template <class V>
class Attribute final : public IAttribute {
  static_assert(!std::is_arithmetic_v<V>, "A number or truth value may be absent: use std::optional");

 public:
  constexpr explicit Attribute(const IAttributeDefinition& definition) : IAttribute(definition) {}

  // If only one of `givenValue` and `givenOriginalValue` is present, it is used for both.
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

  // Returns what the value holds, or `defaultValue` if the value is absent.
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
  // Returns a new attribute with `value` as both its value and its original value, and without a modified value.
  std::unique_ptr<Attribute<V>> Factory(V value) const { return Factory(std::move(value), V(), V()); }
  std::unique_ptr<Attribute<V>> Factory(V value, V originalValue, V modValue) const {
    return std::make_unique<Attribute<V>>(*this, std::move(value), std::move(originalValue), std::move(modValue));
  }

  // Returns an attribute without values, which stands for any attribute of this key that was never set. It never
  // changes.
  const Attribute<V>& Unset() const { return unset; }

  // Casts an attribute of this key to its actual type. Throws std::bad_cast if the attribute has another key or another
  // type of value.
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

// The JSON form of a single attribute. An attribute without a value is written, too: it says that the value was
// removed.
template <>
struct Json<std::shared_ptr<IAttribute>> {
  static bool IsAbsent(const std::shared_ptr<IAttribute>& attribute) { return !attribute; }
  static void Write(JsonWriter& writer, const std::shared_ptr<IAttribute>& attribute);
  static void Read(JsonReader& reader, std::shared_ptr<IAttribute>& attribute);
};

// Short names for the types of keys. They are used in key tables: `KEY(PlayerTurnTimer, 100082, IntKey)`.
template <class V>
using ValueKey = AttributeDefinition<V>;  // for identifiers, and for enums that are never absent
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
