#pragma once

#include <cstdint>
#include <stdexcept>

#include "foundation/foundation.h"
#include "runtime/scene.h"
#include "runtime/type_name.h"

namespace foundation {

// Finds services by their type. A service is a component of an active object with the tag "FastFind". It can also be
// found by its base classes and interfaces. If there are several, the one on the object that was created first is
// returned.
class Finder {
 public:
  static constexpr const char* Tag = "FastFind";

  // Returns the service, or nullptr.
  template <class T>
  static T* TryFind();

  // Returns the service, or throws if there is none.
  template <class T>
  static T& FindOrThrow() {
    if (T* service = TryFind<T>()) return *service;
    throw std::runtime_error("Could not find " + TypeName(typeid(T)));
  }

  // A service that was found is remembered until it is destroyed or inactive, a scene is loaded, or this is called.
  static void ClearCache() { ++clears; }

 private:
  static inline std::int64_t clears = 0;
};

template <class T>
T* Finder::TryFind() {
  static Ref<Component> component;
  static T* service = nullptr;
  static std::int64_t foundAt = 0;

  const std::int64_t now = clears + Scenes::LoadCount();
  if (foundAt == now && component && component->Object().ActiveInHierarchy()) return service;
  for (const SceneObject* object : Scenes::Main().WithTag(Tag)) {
    T* const found = object->Find<T>();
    if (!found) continue;
    component = dynamic_cast<Component*>(found);
    foundAt = now;
    return service = found;
  }
  return nullptr;
}

}  // namespace foundation
