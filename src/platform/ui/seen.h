#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "foundation/ids/typed_id.h"
#include "platform/platform.h"
#include "runtime/ref.h"
#include "runtime/scene_object.h"

namespace platform {

// What a person has seen at a place of the screen, so that whatever comes to lie there later can be told from it.
class Seen {
 public:
  // Tells what an object shows, where that is one thing after another, as in a view from a pool.
  using ThingAt = std::function<TypedID(const SceneObject&)>;
  explicit Seen(ThingAt thingAt = {}) : thingAt(std::move(thingAt)) {}

  // From now on it is this object, with all above it; or nothing.
  void Look(const SceneObject* object);
  // The nearest of them, from this object upwards; or none.
  SceneObject* Nearest(SceneObject* object) const;

 private:
  TypedID shownBy(const SceneObject& object) const { return thingAt ? thingAt(object) : TypedID(); }

  ThingAt thingAt;
  std::vector<std::pair<Ref<const SceneObject>, TypedID>> objects;
};

}  // namespace platform
