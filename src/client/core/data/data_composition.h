#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "foundation/attributes/versioned_model.h"

namespace client::core {

class DataComponent;
class DataComposition;
using DataComponentPtr = std::shared_ptr<DataComponent>;
using DataCompositionPtr = std::shared_ptr<DataComposition>;

// All that is known of one thing on the screen, as a row of facets: a name, a picture, a list, a selection. A view asks
// for the facet that it shows and need not know the others.
//
//   DataCompositionPtr card = Compose(BasicName("Ambush"), IDComponent(id), sharedSelection);
//   card->GetOne<NameLookup>().Name();
//
// A composition is always held by a shared pointer. It owns its components and never gives one up.
class DataComposition final : public std::enable_shared_from_this<DataComposition> {
 public:
  DataComposition() = default;
  // One that is none is logged and left out.
  explicit DataComposition(const std::vector<DataComponentPtr>& components);
  ~DataComposition();
  DataComposition(const DataComposition&) = delete;
  DataComposition& operator=(const DataComposition&) = delete;

  // Each appends a component. Throws, and changes nothing, when that belongs to a composition already.
  void Add(DataComponentPtr component);
  template <std::derived_from<DataComponent> T, class... Args>
  T& Add(Args&&... args) {
    const auto component = std::make_shared<T>(std::forward<Args>(args)...);
    Add(DataComponentPtr(component));
    return *component;
  }

  // The first component that is a T, which may be a base class or an interface; or none.
  template <class T>
  T* TryGetOne() const;
  // For one that must be there: throws when it isn't.
  template <class T>
  T& GetOne() const {
    T* found = TryGetOne<T>();
    if (!found) throwMissing(typeid(T));
    return *found;
  }
  template <class T>
  bool Has() const {
    return TryGetOne<T>();
  }

  const std::vector<DataComponentPtr>& Components() const { return source ? source->Components() : components; }

  // Another composition of the same components, also of those that are added later: a second thing that shows the same.
  // The components go on belonging to this one, which lives on with it.
  DataCompositionPtr ShallowClone();

 private:
  [[noreturn]] static void throwMissing(const std::type_info& type);

  std::vector<DataComponentPtr> components;
  DataCompositionPtr source;  // whose components it shows, if it is such a clone
};

// One facet of a composition. It doesn't keep its composition alive: who holds on to a facet and wants to reach the
// others holds Shared(facet), or the composition.
class DataComponent {
 public:
  virtual ~DataComponent() = default;
  DataComponent& operator=(const DataComponent&) = delete;

  bool Attached() const { return composition; }
  // Throws when it belongs to none. So do the lookups, which ask the composition.
  DataCompositionPtr Composition() const { return attachedTo().shared_from_this(); }
  template <class T>
  T* TryGetOne() const {
    return attachedTo().TryGetOne<T>();
  }
  template <class T>
  T& GetOne() const {
    return attachedTo().GetOne<T>();
  }
  template <class T>
  bool Has() const {
    return attachedTo().Has<T>();
  }

 protected:
  DataComponent() = default;
  // A copy belongs to no composition.
  DataComponent(const DataComponent&) {}

  // It has just become part of this composition, whose earlier components are there.
  virtual void attaching(DataComposition&) {}

 private:
  friend class DataComposition;

  DataComposition& attachedTo() const;

  DataComposition* composition = nullptr;
};

// A facet that changes. Each markDirty() is a step of its own.
class VersionedDataComponent : public DataComponent, public IVersionedModel {
 public:
  std::uint64_t Version() const override { return version; }

 protected:
  void markDirty() { ++version; }

 private:
  std::uint64_t version = 1;
};

template <class T>
T* DataComposition::TryGetOne() const {
  for (const DataComponentPtr& component : Components())
    if (T* found = dynamic_cast<T*>(component.get())) return found;
  return nullptr;
}

// A pointer to an attached component that keeps its whole composition alive.
template <class T>
std::shared_ptr<T> Shared(T& component) {
  return {component.Composition(), &component};
}

// A new composition of these components, each given as a value or, to keep hold of it, as a shared pointer.
template <class... Parts>
DataCompositionPtr Compose(Parts... parts) {
  auto composition = std::make_shared<DataComposition>();
  [[maybe_unused]] const auto add = [&]<class Part>(Part& part) {
    if constexpr (std::derived_from<Part, DataComponent>) {
      composition->Add<Part>(std::move(part));
    } else {
      composition->Add(std::move(part));
    }
  };
  (add(parts), ...);
  return composition;
}

}  // namespace client::core
