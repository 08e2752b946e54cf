#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "foundation/ids/typed_id.h"
#include "platform/platform.h"
#include "runtime/ref.h"
#include "runtime/scene_object.h"

namespace platform {

// Remembers what the user has seen at a place of the screen, to distinguish it from anything that appears there later.
class Seen {
 public:
  // Returns the ID of what an object shows, for objects that show one thing after another, such as views from a pool.
  using ThingAt = std::function<TypedID(const SceneObject&)>;
  explicit Seen(ThingAt thingAt = {}) : thingAt(std::move(thingAt)) {}

  // Remembers an object and its ancestors in place of the previous ones. With nullptr, nothing is remembered.
  void Look(const SceneObject* object);
  // Searches `object` and its ancestors, from `object` upward. Returns the first one that is remembered and still shows
  // the same thing as when Look() was called, or nullptr if there is none.
  SceneObject* Nearest(SceneObject* object) const;

 private:
  TypedID shownBy(const SceneObject& object) const { return thingAt ? thingAt(object) : TypedID(); }

  ThingAt thingAt;
  std::vector<std::pair<Ref<const SceneObject>, TypedID>> objects;
};

}  // namespace platform
