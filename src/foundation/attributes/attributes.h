#pragma once

#include <cstddef>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/attributes/attribute.h"
#include "foundation/attributes/key_index.h"

namespace foundation {

// Anything that shows attributes: sets of them, entities, and whatever passes on those of another.
//
// Reading never changes anything, so content may be read by everybody at once.
class IHasAttributes {
 public:
  virtual ~IHasAttributes() = default;

  // The attribute under a key, or none.
  virtual const IAttribute* FindAttribute(int key) const = 0;
  bool HasAttribute(const IAttributeDefinition& definition) const { return FindAttribute(definition.Key()); }

  // The attribute under a key. Where there is none, the answer is one without values, which stays so.
  template <class V>
  const Attribute<V>& GetAttribute(const AttributeDefinition<V>& definition) const {
    const IAttribute* attribute = FindAttribute(definition.Key());
    return attribute ? definition.Typed(*attribute) : definition.Unset();
  }

  // What the attribute holds: an int for an IntKey, a copy of the list for a ListKey. The default, when there is no
  // attribute or its value is absent.
  template <class V>
  ContentOf<V> GetAttributeValue(const AttributeDefinition<V>& definition,
                                 std::type_identity_t<ContentOf<V>> defaultValue) const {
    const IAttribute* attribute = FindAttribute(definition.Key());
    return attribute ? definition.Typed(*attribute).ValueOr(std::move(defaultValue)) : std::move(defaultValue);
  }
  // The value as it stands: a std::optional<int> for an IntKey, the pointer to the list for a ListKey. Absent, when
  // there is no attribute.
  template <class V>
  V GetAttributeValue(const AttributeDefinition<V>& definition) const {
    return GetAttribute(definition).Value();
  }
};

// A set of attributes, one under each key, in the order in which the keys came.
//
// Nothing can be changed through this class. A set that is handed on as a pointer or reference to it shows the changes
// that its owner makes; a copy holds attributes of its own.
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
  // Puts an attribute under its key, which must be free.
  IAttribute& add(std::unique_ptr<IAttribute> attribute);

  std::vector<std::unique_ptr<IAttribute>> attributes;

 private:
  KeyIndex index;
};

// The form in which sets travel in records of the service.
using SerializableAttributes = ReadOnlyAttributes;

// A set that can be written. Attributes are never taken out, only cleared, so a reference to one lives as long as the
// set.
class MutableAttributes : public ReadOnlyAttributes {
 public:
  MutableAttributes() = default;
  explicit MutableAttributes(const ReadOnlyAttributes& other) : ReadOnlyAttributes(other) {}

  // The attribute under a key, which is added without values when it is missing: so that somebody can keep it and see
  // what becomes of it.
  using ReadOnlyAttributes::GetAttribute;
  template <class V>
  Attribute<V>& GetAttribute(const AttributeDefinition<V>& definition) {
    return definition.Typed(obtain(definition));
  }
  // The same for the number of a key. An unknown number adds nothing.
  const IAttribute& GetAttribute(int key);

  // Gives an attribute a new value, which becomes its original value too; the modified value becomes absent.
  template <class V>
  void SetAttribute(const AttributeDefinition<V>& definition, std::type_identity_t<V> value) {
    Attribute<V>& attribute = GetAttribute(definition);
    attribute.SetOriginalValue(value);
    attribute.SetValue(std::move(value));
    attribute.SetModValue(V());
  }
  // The same for a new collection: `SetAttribute(CraftCost, {Suits::Fox, Suits::Fox})`
  template <Collection T>
  void SetAttribute(const AttributeDefinition<std::shared_ptr<T>>& definition, std::type_identity_t<T> content) {
    SetAttribute(definition, std::make_shared<T>(std::move(content)));
  }
  // Takes over the three values of an attribute. One of an unknown key is passed over.
  void SetAttribute(const IAttribute& attribute);
  // The same for an attribute that nobody else needs.
  void SetAttribute(std::unique_ptr<IAttribute> attribute);

  void ClearAttribute(const IAttributeDefinition& definition);
  // Makes all values absent.
  void Clear();

  // Takes over the attributes of another set; those that it doesn't mention stay.
  void UpdateWith(const ReadOnlyAttributes& other);
  // The same, and those that it doesn't mention are cleared.
  void ReplaceWith(const ReadOnlyAttributes& other);

 private:
  IAttribute& obtain(const IAttributeDefinition& definition);
};

// A set is an array of its attributes, without those that have no value.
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
