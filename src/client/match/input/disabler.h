#pragma once

#include <algorithm>
#include <vector>

#include "client/match/match.h"
#include "runtime/scene_object.h"

namespace client::match {

// Keeps something switched off while any object is registered. An object counts once, and no longer after it was
// destroyed.
class Disabler {
 public:
  bool IsDisabled() const { return std::ranges::any_of(disablers, &Ref<SceneObject>::Get); }

  void Set(SceneObject& disabler, bool disables) {
    std::erase_if(disablers, [&](const Ref<SceneObject>& each) { return !each || each.Get() == &disabler; });
    if (disables) disablers.emplace_back(&disabler);
  }

 private:
  std::vector<Ref<SceneObject>> disablers;
};

}  // namespace client::match
