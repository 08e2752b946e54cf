#pragma once

#include <cstddef>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/attributes/attribute.h"
#include "foundation/attributes/key_index.h"

namespace foundation {

// Anything whose attributes can be read: a set of attributes, an entity, or an object that passes on the attributes of
// another.
//
// Reading never changes anything, so several threads may read the same content at once.
class IHasAttributes {
 public:
  virtual ~IHasAttributes() = default;

  // Returns the attribute with this key, or nullptr.
  virtual const IAttribute* FindAttribute(int key) const = 0;
  bool HasAttribute(const IAttributeDefinition& definition) const { return FindAttribute(definition.Key()); }

  // Returns the attribute with this key. If there is none, returns an attribute without values, which doesn't change
  // when the value is set later.
  template <class V>
  const Attribute<V>& GetAttribute(const AttributeDefinition<V>& definition) const {
    const IAttribute* attribute = FindAttribute(definition.Key());
    return attribute ? definition.Typed(*attribute) : definition.Unset();
  }

  // Returns what the attribute holds: an int for an IntKey, a copy of the list for a ListKey. Returns `defaultValue` if
  // there is no attribute or its value is absent.
  template <class V>
  ContentOf<V> GetAttributeValue(const AttributeDefinition<V>& definition,
                                 std::type_identity_t<ContentOf<V>> defaultValue) const {
    const IAttribute* attribute = FindAttribute(definition.Key());
    return attribute ? definition.Typed(*attribute).ValueOr(std::move(defaultValue)) : std::move(defaultValue);
  }
  // Returns the value as it is stored: a std::optional<int> for an IntKey, the pointer to the list for a ListKey.
  // Returns V() if there is no attribute.
  template <class V>
  V GetAttributeValue(const AttributeDefinition<V>& definition) const {
    return GetAttribute(definition).Value();
  }
};

// A set of attributes, each with a different key, in the order in which they were added.
//
// Attributes can't be changed through this class. A pointer or reference of this type shows the changes that the owner
// of the set makes; a copy has attributes of its own.
class ReadOnlyAttributes : public IHasAttributes {
 public:
  ReadOnlyAttributes() = default;
  ReadOnlyAttributes(const ReadOnlyAttributes& other);
  ReadOnlyAttributes(ReadOnlyAttributes&&) noexcept = default;
  ReadOnlyAttributes& operator=(const ReadOnlyAttributes& other) { return *this = ReadOnlyAttributes(other); }
  ReadOnlyAttributes& operator=(ReadOnlyAttributes&&) noexcept = default;

  const IAttribute* FindAttribute(int key) const final { return find(key); }

  std::size_t size() const { return attributes.size(); }
  bool empty() const { return attributes.empty(); }

  // `for (const IAttribute& attribute : set)`
  class Iterator {
   public:
    explicit Iterator(const std::unique_ptr<IAttribute>* at) : at(at) {}
    const IAttribute& operator*() const { return **at; }
    Iterator& operator++() { return ++at, *this; }
    friend bool operator==(const Iterator&, const Iterator&) = default;

   private:
    const std::unique_ptr<IAttribute>* at;
  };
  Iterator begin() const { return Iterator(attributes.data()); }
  Iterator end() const { return Iterator(attributes.data() + size()); }

 protected:
  IAttribute* find(int key) const {
    const std::uint32_t position = index.Find(key);
    return position == KeyIndex::none ? nullptr : attributes[position].get();
  }
  // Adds an attribute. The set must not contain its key yet.
  IAttribute& add(std::unique_ptr<IAttribute> attribute);

  std::vector<std::unique_ptr<IAttribute>> attributes;

 private:
  KeyIndex index;
};

// The type of the attribute sets in records that are exchanged with the service.
using SerializableAttributes = ReadOnlyAttributes;

// A set whose attributes can be changed. Attributes are never removed, only cleared, so a reference to an attribute
// stays valid as long as the set exists.
class MutableAttributes : public ReadOnlyAttributes {
 public:
  MutableAttributes() = default;
  explicit MutableAttributes(const ReadOnlyAttributes& other) : ReadOnlyAttributes(other) {}

  // Returns the attribute with this key. If it is missing, it is added without values, so that the caller can keep the
  // reference and see later changes.
  using ReadOnlyAttributes::GetAttribute;
  template <class V>
  Attribute<V>& GetAttribute(const AttributeDefinition<V>& definition) {
    return definition.Typed(obtain(definition));
  }
  // Like `GetAttribute(definition)`, but takes the number that `definition.Key()` returns. If no definition has this
  // number, adds nothing and returns an attribute without values.
  const IAttribute& GetAttribute(int key);

  // Sets an attribute and its original value to `value`, and clears its modified value. The last two are only stored
  // and passed on.
  template <class V>
  void SetAttribute(const AttributeDefinition<V>& definition, std::type_identity_t<V> value) {
    Attribute<V>& attribute = GetAttribute(definition);
    attribute.SetOriginalValue(value);
    attribute.SetValue(std::move(value));
    attribute.SetModValue(V());
  }
  // Sets an attribute to a new collection: `SetAttribute(CraftCost, {Suits::Fox, Suits::Fox})`
  template <Collection T>
  void SetAttribute(const AttributeDefinition<std::shared_ptr<T>>& definition, std::type_identity_t<T> content) {
    SetAttribute(definition, std::make_shared<T>(std::move(content)));
  }
  // Copies an attribute with its value, original value and modified value into this set. Does nothing if neither this
  // set nor the program knows its key.
  void SetAttribute(const IAttribute& attribute);
  // Like `SetAttribute(const IAttribute&)`, but takes ownership of the attribute, and doesn't check whether the key is
  // known.
  void SetAttribute(std::unique_ptr<IAttribute> attribute);

  void ClearAttribute(const IAttributeDefinition& definition);
  // Clears all attributes.
  void Clear();

  // Copies the attributes of another set into this one. Attributes that `other` doesn't have stay as they are.
  void UpdateWith(const ReadOnlyAttributes& other);
  // Like `UpdateWith()`, but clears the attributes that `other` doesn't have.
  void ReplaceWith(const ReadOnlyAttributes& other);

 private:
  IAttribute& obtain(const IAttributeDefinition& definition);
};

// In JSON, a set of attributes is an array, without the attributes that have no value.
template <>
struct Json<ReadOnlyAttributes> {
  static void Write(JsonWriter& writer, const ReadOnlyAttributes& attributes);
  static void Read(JsonReader& reader, ReadOnlyAttributes& attributes);
};
template <>
struct Json<MutableAttributes> {
  static void Write(JsonWriter& writer, const MutableAttributes& attributes);
  static void Read(JsonReader& reader, MutableAttributes& attributes);
};

}  // namespace foundation
