#pragma once

#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/attributes/attributes.h"

namespace foundation {

// The attributes of an entity or a piece of content. An attribute that the object doesn't have itself is read from its
// parent. The parent of an entity is the content that it was made from, which thus provides the default values.
class ObjectAttributes : public IHasAttributes {
 public:
  // The parent must outlive this object. A chain of parents must not form a cycle.
  explicit ObjectAttributes(const ObjectAttributes* parent = nullptr) : parent(parent) {}
  // Owns a copy of each attribute and has no parent.
  explicit ObjectAttributes(const ReadOnlyAttributes& attributes) : attributes(attributes) {}

  // Returns the object's own attribute, or else that of the nearest parent that has one, or else nullptr.
  const IAttribute* FindAttribute(int key) const final;

  // Sets both the value and the original value of the object's own attribute, and makes its modified value absent.
  template <class V>
  void SetAttribute(const AttributeDefinition<V>& definition, std::type_identity_t<V> value) {
    snapshot.reset();
    std::erase(disowned, definition.Key());
    attributes.SetAttribute(definition, std::move(value));
  }
  template <Collection T>
  void SetAttribute(const AttributeDefinition<std::shared_ptr<T>>& definition, std::type_identity_t<T> content) {
    SetAttribute(definition, std::make_shared<T>(std::move(content)));
  }
  // Like `SetAttribute()`, but returns the object, so that calls can be chained.
  template <class V>
  ObjectAttributes& Has(const AttributeDefinition<V>& definition, std::type_identity_t<V> value) {
    SetAttribute(definition, std::move(value));
    return *this;
  }
  template <Collection T>
  ObjectAttributes& Has(const AttributeDefinition<std::shared_ptr<T>>& definition, std::type_identity_t<T> content) {
    SetAttribute(definition, std::move(content));
    return *this;
  }
  // Removes the object's own attribute, so that it is read from the parent again.
  void RemoveAttribute(const IAttributeDefinition& definition);

  void HasParent(const ObjectAttributes* newParent);

  // Returns a copy of every attribute that can be read from this object, including those of its parents.
  virtual std::shared_ptr<MutableAttributes> SerializeAttributes() const;
  // Like `SerializeAttributes()`, but returns the same set again until an attribute of this object is set or removed,
  // or the object gets another parent. This makes saving fast, because most of a match doesn't change between two
  // saves.
  //
  // Other changes aren't noticed. So the attributes of the parents must not change. If an object that a value points to
  // changes, the attribute must be set again.
  const std::shared_ptr<ReadOnlyAttributes>& Snapshot();

  // Iterates over the object's own attributes. This includes removed attributes, because RemoveAttribute() only marks
  // them as removed.
  ReadOnlyAttributes::Iterator begin() const { return attributes.begin(); }
  ReadOnlyAttributes::Iterator end() const { return attributes.end(); }

 private:
  bool owns(int key) const;

  const ObjectAttributes* parent = nullptr;
  MutableAttributes attributes;
  std::vector<int> disowned;  // removed keys, which may still be in `attributes`; nearly always empty
  std::shared_ptr<ReadOnlyAttributes> snapshot;
};

}  // namespace foundation
