#pragma once

#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/attributes/attributes.h"

namespace foundation {

// The attributes of an entity or a piece of content. What it doesn't own itself, it reads from its parent: an entity
// from the content it was made of, whose values are its defaults.
class ObjectAttributes : public IHasAttributes {
 public:
  // The parent must outlive this; chains of parents must not close.
  explicit ObjectAttributes(const ObjectAttributes* parent = nullptr) : parent(parent) {}
  // Owns a copy of each attribute and has no parent.
  explicit ObjectAttributes(const ReadOnlyAttributes& attributes) : attributes(attributes) {}

  // The attribute of the nearest owner on the way up, or none.
  const IAttribute* FindAttribute(int key) const final;

  // Gives an attribute of its own a new value, which becomes its original value too; the modified value becomes absent.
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
  // The same in a chain of settings.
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
  // Gives up an attribute: it is read from the parent again.
  void RemoveAttribute(const IAttributeDefinition& definition);

  void HasParent(const ObjectAttributes* newParent);

  // A copy of every attribute that can be read here, the parents' included.
  virtual std::shared_ptr<MutableAttributes> SerializeAttributes() const;
  // The same, shared by all who ask until an attribute is set or given up here: most of a match doesn't change between
  // two saves, and is neither copied nor turned into text again. So the parents must not change, and a record that is
  // changed in place counts once it is set again.
  const std::shared_ptr<ReadOnlyAttributes>& Snapshot();

  // Its own attributes, also those that it has given up.
  ReadOnlyAttributes::Iterator begin() const { return attributes.begin(); }
  ReadOnlyAttributes::Iterator end() const { return attributes.end(); }

 private:
  bool owns(int key) const;

  const ObjectAttributes* parent = nullptr;
  MutableAttributes attributes;
  std::vector<int> disowned;  // keys that were given up; nearly always empty
  std::shared_ptr<ReadOnlyAttributes> snapshot;
};

}  // namespace foundation
