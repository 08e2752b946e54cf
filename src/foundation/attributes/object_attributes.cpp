/*
 * Reads attributes through a chain of parents and merges that chain into one set for saving.
 * Removing an attribute only records its key, so each walk along the chain asks owns() before it
 * uses an attribute. Changes here drop the cached snapshot, which is rebuilt on the next request.
 */
#include "foundation/attributes/object_attributes.h"

#include <algorithm>

#include "foundation/attributes/frozen_attributes.h"
#include "foundation/json/json.h"

namespace foundation {

const IAttribute* ObjectAttributes::FindAttribute(int key) const {
  for (const ObjectAttributes* holder = this; holder; holder = holder->parent) {
    const IAttribute* own = holder->attributes.FindAttribute(key);
    if (own && holder->owns(key)) return own;
  }
  return nullptr;
}

void ObjectAttributes::RemoveAttribute(const IAttributeDefinition& definition) {
  snapshot.reset();
  // The check keeps a key from being listed twice.
  if (owns(definition.Key())) disowned.push_back(definition.Key());
}

void ObjectAttributes::HasParent(const ObjectAttributes* newParent) {
  snapshot.reset();
  parent = newParent;
}

std::shared_ptr<MutableAttributes> ObjectAttributes::SerializeAttributes() const {
  auto merged = std::make_shared<MutableAttributes>();
  for (const ObjectAttributes* holder = this; holder; holder = holder->parent) {
    for (const IAttribute& attribute : holder->attributes) {
      // The walk starts at this object, so the nearest holder's attribute wins over those further
      // up.
      if (holder->owns(attribute.Name()) && !merged->HasAttribute(attribute.Definition())) {
        merged->SetAttribute(attribute.Clone());
      }
    }
  }
  return merged;
}

const std::shared_ptr<ReadOnlyAttributes>& ObjectAttributes::Snapshot() {
  if (!snapshot) {
    const std::shared_ptr<ReadOnlyAttributes> copy = SerializeAttributes();
    // std::move is only a cast here; the attributes are moved in the constructor, after the text
    // has been made.
    snapshot = std::make_shared<FrozenAttributes>(JSON::ToJSON(*copy), std::move(*copy));
  }
  return snapshot;
}

bool ObjectAttributes::owns(int key) const {
  return disowned.empty() || std::find(disowned.begin(), disowned.end(), key) == disowned.end();
}

}  // namespace foundation
