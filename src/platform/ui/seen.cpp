/*
 * Look() records a chain of ancestors with the ID each one shows, and Nearest() later matches
 * another chain against it.
 */
#include "platform/ui/seen.h"

#include <algorithm>

namespace platform {

void Seen::Look(const SceneObject* object) {
  objects.clear();
  for (; object; object = object->Parent()) objects.emplace_back(object, shownBy(*object));
}

SceneObject* Seen::Nearest(SceneObject* object) const {
  const auto isSeen = [this](const SceneObject& each) {
    const auto found = std::ranges::find(objects, &each, [](const auto& seen) { return seen.first.Get(); });
    // The ID is asked for anew, so a pooled view that now shows something else no longer matches.
    return found != objects.end() && found->second == shownBy(each);
  };
  while (object && !isSeen(*object)) object = object->Parent();
  return object;
}

}  // namespace platform
