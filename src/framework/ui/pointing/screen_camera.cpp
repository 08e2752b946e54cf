/*
 * Finds what lies under a screen point in two ways. ScreenCamera asks the EventSystem about
 * canvases and turns the answers into hits on colliders, while fit() keeps its camera aligned with
 * the window. CustomLayerMouseManagerOverride casts a ray through `cam`, limited to chosen layers.
 */
#include "framework/ui/pointing/screen_camera.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "platform/scene/camera.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/ui/event_system.h"
#include "platform/ui/pointer_events.h"
#include "platform/window/window.h"

namespace framework::ui {
namespace {

// The collider may be null, so both callers check it.
RayHit hitOf(const PointerHit& hit) {
  return {hit.point, hit.normal, ScreenCamera::CanvasDepth, hit.object->FindAbove<BoxCollider>()};
}

}  // namespace

void ScreenCamera::onEnable() {
  resizing = Window::Main().OnResized.Listen([this] { fit(); });
  fit();
}

void ScreenCamera::fit() {
  Camera& camera = OrThrow(Object().Find<Camera>());
  const vec2 window = Window::Main().Size();
  camera.orthographic = true;
  // One world unit is one pixel: for a window of 1920 by 1080, the size is 540 and the position
  // (960, 540, -500).
  camera.orthographicSize = window.y / 2;
  TransformOf(Object()).SetPosition(vec3(window / 2.0f, -CanvasDepth));
}

std::vector<RayHit> ScreenCamera::GetHits(vec2 screenPosition) {
  std::vector<RayHit> found;
  std::vector<PointerHit> hits;
  if (const EventSystem* events = EventSystem::Current()) events->RaycastAll(screenPosition, hits);
  // Objects that share a collider, such as a button's label and icon, give one hit, the first.
  // Hits that come with a camera are left out.
  for (const PointerHit& hit : hits)
    if (const RayHit one = hitOf(hit);
        !hit.camera && one.collider && !std::ranges::count(found, one.collider, &RayHit::collider))
      found.push_back(one);
  return found;
}

std::optional<CameraRaycastHit> ScreenCamera::GetBestHit(vec2 screenPosition) {
  std::vector<PointerHit> hits;
  if (const EventSystem* events = EventSystem::Current()) events->RaycastAll(screenPosition, hits);
  const PointerHit top = TopmostHit(hits);
  // Only the topmost object counts. If it has no collider, the result is empty even when a
  // clickable object lies below, because that one is covered.
  if (!top.object || top.camera) return std::nullopt;
  const RayHit hit = hitOf(top);
  if (!hit.collider) return std::nullopt;
  return RayUtil::SeenThrough({Object().Find<Camera>(), hit});
}

std::vector<RayHit> CustomLayerMouseManagerOverride::GetHits(vec2 screenPosition) {
  return RayUtil::RaycastAllSortedIgnoreOverride(OrThrow(cam.Get()), screenPosition, layersToInclude);
}

std::optional<CameraRaycastHit> CustomLayerMouseManagerOverride::GetBestHit(vec2 screenPosition) {
  const std::vector<RayHit> hits = GetHits(screenPosition);
  // The hit is reported with `cam`, even if this component sits on another camera.
  return hits.empty() ? std::nullopt : std::optional(CameraRaycastHit{cam.Get(), hits.front()});
}

DESCRIBE_RECORD(ScreenCamera, void)
DESCRIBE_RECORD(CustomLayerMouseManagerOverride, void, MEMBER(cam, "cam"), MEMBER(layersToInclude, "layersToInclude"))

}  // namespace framework::ui
