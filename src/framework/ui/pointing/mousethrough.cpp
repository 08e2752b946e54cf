/*
 * Passes a pointer's hit on the rectangle on to the scene behind it, and keeps the viewport of
 * that scene's camera matched to the rectangle.
 */
#include "framework/ui/pointing/mousethrough.h"

#include "client/core/scene/or_throw.h"
#include "platform/scene/camera.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/window/window.h"

namespace framework::ui {

std::vector<CameraRaycastHit> MousethroughWindow::GetMousethroughHits(const RayHit& hit) {
  // An override on the camera's object replaces the raycast, but its hits are still reported with
  // `camera`, which must be set.
  auto* const instead = OrThrow(camera.Get()).Object().Find<IOverrideMouseManager>();
  std::vector<CameraRaycastHit> behind;
  for (const RayHit& each : instead ? instead->GetHits(vec2(hit.point))
                                    : RayUtil::RaycastAllSortedIgnoreOverride(*camera, vec2(hit.point), ~0u))
    behind.push_back({camera.Get(), each});
  return behind;
}

std::optional<CameraRaycastHit> MousethroughWindow::GetBestHit(const RayHit& hit) {
  const std::vector<CameraRaycastHit> behind = GetMousethroughHits(hit);
  return behind.empty() ? std::nullopt : std::optional(behind.front());
}

void MousethroughWindow::onLateUpdate() {
  const std::array<vec3, 4> corners = RectOf(*this).WorldCorners();
  const vec2 size = Window::Main().Size();
  // Corners 0 and 2 are opposite. With corners at (200, 100) and (600, 400) in a window of 800 by
  // 500, the viewport spans (0.25, 0.2) to (0.75, 0.8).
  if (camera) camera->viewport = Rect::Between(vec2(corners[0]) / size, vec2(corners[2]) / size);
}

DESCRIBE_RECORD(MousethroughWindow, void, MEMBER(camera, "camera"))
DESCRIBE_RECORD(MousethroughCamera, void, MEMBER(window, "window"))

}  // namespace framework::ui
