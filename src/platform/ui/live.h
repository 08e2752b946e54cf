#pragma once

#include <algorithm>
#include <vector>

#include "platform/platform.h"
#include "runtime/component.h"
#include "runtime/scene_object.h"

// Finds components without searching the scenes, which would be too slow for code that runs each frame.

namespace platform {

inline bool IsLive(const Component& component) { return component.ActiveAndEnabled() && !component.Destroyed(); }

// Calls `visit` for each live component of an object that is a T, until `visit` returns false. T may be an interface,
// and `visit` may add components.
template <class T, class Visit>
void VisitLive(const SceneObject& object, Visit&& visit) {
  if (!object.ActiveInHierarchy() || object.Destroyed()) return;
  for (std::size_t i = 0; i < object.Components().size(); ++i) {
    Component* const component = object.Components()[i].get();
    if (!IsLive(*component)) continue;
    if (T* const found = dynamic_cast<T*>(component); found && !visit(*found)) return;
  }
}

// Lists all objects of a class, in the order of their creation. Each has a member `const Listed<T> listed{*this}`.
template <class T>
class Listed {
 public:
  explicit Listed(T& object) : object(&object) { all.push_back(&object); }
  ~Listed() { std::erase(all, object); }
  Listed(const Listed&) = delete;
  Listed& operator=(const Listed&) = delete;

  // Returns all objects, even those that are disabled or about to be destroyed. Go through them by index if the loop
  // calls code that may create or destroy some.
  static const std::vector<T*>& All() { return all; }

 private:
  T* const object;
  static inline std::vector<T*> all;
};

}  // namespace platform
