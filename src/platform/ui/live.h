#pragma once

#include <algorithm>
#include <vector>

#include "platform/platform.h"
#include "runtime/component.h"
#include "runtime/scene_object.h"

// Who is there: for what runs each frame, and so has to find it without searching the scenes.

namespace platform {

inline bool IsLive(const Component& component) { return component.ActiveAndEnabled() && !component.Destroyed(); }

// Calls `visit` for the live components of an object that are a T, which may be an interface, until it answers false.
// It may add components.
template <class T, class Visit>
void VisitLive(const SceneObject& object, Visit&& visit) {
  if (!object.ActiveInHierarchy() || object.Destroyed()) return;
  for (std::size_t i = 0; i < object.Components().size(); ++i) {
    Component* const component = object.Components()[i].get();
    if (!IsLive(*component)) continue;
    if (T* const found = dynamic_cast<T*>(component); found && !visit(*found)) return;
  }
}

// Knows all objects of a class, in the order of their creation: each has a member `const Listed<T> listed{*this}`.
template <class T>
class Listed {
 public:
  explicit Listed(T& object) : object(&object) { all.push_back(&object); }
  ~Listed() { std::erase(all, object); }
  Listed(const Listed&) = delete;
  Listed& operator=(const Listed&) = delete;

  // Also those that are disabled, or about to go. Whoever calls foreign code meanwhile walks it by index.
  static const std::vector<T*>& All() { return all; }

 private:
  T* const object;
  static inline std::vector<T*> all;
};

}  // namespace platform
