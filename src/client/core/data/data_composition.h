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

// Everything that is known about one thing on the screen, as a list of components, also called facets: a name, a
// picture, a list, a selection. A view asks for the facet that it shows, and needn't know the others.
//
//   DataCompositionPtr card = Compose(BasicName("Ambush"), IDComponent(id), sharedSelection);
//   card->GetOne<NameLookup>().Name();
//
// A composition is always held by a shared pointer. It owns its components, and they can't be removed.
class DataComposition final : public std::enable_shared_from_this<DataComposition> {
 public:
  DataComposition() = default;
  // Null pointers are left out, and logged as errors.
  explicit DataComposition(const std::vector<DataComponentPtr>& components);
  ~DataComposition();
  DataComposition(const DataComposition&) = delete;
  DataComposition& operator=(const DataComposition&) = delete;

  // Appends a component. If it already belongs to a composition, throws and changes nothing.
  void Add(DataComponentPtr component);
  template <std::derived_from<DataComponent> T, class... Args>
  T& Add(Args&&... args) {
    const auto component = std::make_shared<T>(std::forward<Args>(args)...);
    Add(DataComponentPtr(component));
    return *component;
  }

  // Returns the first component that is a T, or nullptr. T may also be a base class or an interface.
  template <class T>
  T* TryGetOne() const;
  // Like TryGetOne(), but throws if there is no such component.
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

  // Returns another composition with the same components, including those that are added later. Use it to show the same
  // data a second time. The components still belong to this composition, which the clone keeps alive.
  DataCompositionPtr ShallowClone();

 private:
  [[noreturn]] static void throwMissing(const std::type_info& type);

  std::vector<DataComponentPtr> components;
  DataCompositionPtr source;  // for a clone, the composition from which it was made
};

// One component of a DataComposition, such as a name. It doesn't keep the composition alive. To hold a component and
// still reach the others, hold Shared(component) or the composition.
class DataComponent {
 public:
  virtual ~DataComponent() = default;
  DataComponent& operator=(const DataComponent&) = delete;

  bool Attached() const { return composition; }
  // Throws if this component doesn't belong to a composition. So do the functions below, which search the composition.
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

  // Called when this component has just been added to a composition. Components that will be added later aren't in the
  // composition yet.
  virtual void attaching(DataComposition&) {}

 private:
  friend class DataComposition;

  DataComposition& attachedTo() const;

  DataComposition* composition = nullptr;
};

// A data component that can change. Each markDirty() increases its version by one.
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

// Returns a pointer to `component` that keeps its whole composition alive. Throws if it doesn't belong to a
// composition.
template <class T>
std::shared_ptr<T> Shared(T& component) {
  return {component.Composition(), &component};
}

// Creates a composition of these components. Each is given as a value, or as a shared pointer if the caller wants to
// keep it.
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
