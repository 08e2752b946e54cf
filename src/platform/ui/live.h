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

// A class that derives from Listed<itself> knows all of its objects, in the order of their creation.
template <class T>
class Listed {
 public:
  Listed(const Listed&) = delete;
  Listed& operator=(const Listed&) = delete;

  // Also those that are disabled, or about to go. Whoever calls foreign code meanwhile walks it by index.
  static const std::vector<T*>& Existing() { return all; }

 protected:
  Listed() { all.push_back(static_cast<T*>(this)); }
  ~Listed() { std::erase(all, static_cast<T*>(this)); }

 private:
  static inline std::vector<T*> all;
};

}  // namespace platform
