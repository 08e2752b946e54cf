/*
 * Records what a pointer hits at one moment, together with the objects above it, so that later
 * questions about a press need no new ray.
 */
#include "client/ui/input/press.h"

#include <algorithm>

#include "client/core/scene/picking.h"
#include "foundation/json/json.h"
#include "runtime/clock.h"

namespace client::ui {

InputSample InputSample::At(vec2 screenPosition) {
  InputSample sample{Clock::Main().UnscaledTime(), screenPosition, std::nullopt};
  if (const auto found = RayUtil::GetSingleHitInAllCameras(screenPosition, /*allowOffCameraRectHits=*/false)) {
    const std::vector<SceneObject*> chain = RayUtil::GetVisualHierarchy(&found->hit.collider->Object());
    sample.Hit = {found->camera, found->hit.point, {chain.begin(), chain.end()}};
  }
  return sample;
}

// Searches the list stored by At, so the answer reflects the hierarchy at the time of the sample,
// even if objects have moved since.
bool InputSample::Contains(const SceneObject& object) const {
  return Hit && std::ranges::count(Hit->Transforms, &object, &Ref<SceneObject>::Get) > 0;
}

DESCRIBE(PressEvent, KVLEvent)
DESCRIBE(PressStartedEvent, PressEvent)
DESCRIBE(PressEndedEvent, PressEvent)

}  // namespace client::ui
