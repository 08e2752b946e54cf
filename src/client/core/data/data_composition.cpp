/*
 * Keeps a list of data components and the back pointer through which each component reaches its
 * composition. Add() sets that pointer and the destructor clears it. A clone has no components of
 * its own, but passes additions on to its source.
 */
#include "client/core/data/data_composition.h"

#include <stdexcept>

#include "runtime/log.h"
#include "runtime/type_name.h"

namespace client::core {

// Delegates to the default constructor, so that the destructor runs and detaches the earlier components if Add() throws
// for a later one.
DataComposition::DataComposition(const std::vector<DataComponentPtr>& parts) : DataComposition() {
  for (const DataComponentPtr& component : parts) Add(component);
}

DataComposition::~DataComposition() {
  // A component that is shared elsewhere can outlive the composition. With the pointer cleared,
  // attachedTo() throws instead of following a dangling pointer, and the component can be added to
  // another composition.
  for (const DataComponentPtr& component : components) component->composition = nullptr;
}

void DataComposition::Add(DataComponentPtr component) {
  if (source) return source->Add(std::move(component));
  if (!component) return LogError("Attempt to add a null component");
  DataComponent& added = *component;
  if (added.composition) throw std::logic_error("Failed to attach " + FullTypeName(typeid(added)));
  added.composition = this;
  components.push_back(std::move(component));
  // Comes last, so that the component can already reach its composition and the components added
  // before it.
  added.attaching(*this);
}

DataCompositionPtr DataComposition::ShallowClone() {
  auto clone = std::make_shared<DataComposition>();
  clone->source = shared_from_this();
  return clone;
}

void DataComposition::throwMissing(const std::type_info& type) {
  throw std::runtime_error("Could not Get " + FullTypeName(type));
}

DataComposition& DataComponent::attachedTo() const {
  if (!composition) throw std::logic_error("Component not attached.");
  return *composition;
}

}  // namespace client::core
