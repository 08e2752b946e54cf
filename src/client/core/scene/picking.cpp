#include "client/core/scene/picking.h"

#include <algorithm>
#include <array>
#include <functional>

#include "platform/scene/camera.h"
#include "platform/scene/transform.h"

namespace client::core::RayUtil {
namespace {

std::vector<Camera*> camerasOver(vec2 point, bool allowOffCameraRectHits) {
  std::vector<Camera*> cameras = Camera::All();
  if (!allowOffCameraRectHits) std::erase_if(cameras, [&](Camera* each) { return !each->PixelRect().Contains(point); });
  std::ranges::sort(cameras, {}, [](const Camera* each) { return std::pair(-each->depth, each->InstanceId()); });
  return cameras;
}

void dropUnpickable(std::vector<RayHit>& hits) {
  std::erase_if(hits, [](const RayHit& hit) { return !hit.collider || !hit.collider->Enabled(); });
}

std::vector<RayHit> hitsThrough(const Camera& camera, vec2 point) {
  auto* instead = camera.Object().Find<IOverrideMouseManager>();
  if (!instead) return RaycastAllSortedIgnoreOverride(camera, point, ~(1u << UnpickedLayer));
  std::vector<RayHit> hits = instead->GetHits(point);
  dropUnpickable(hits);
  return hits;
}

}  // namespace

std::vector<RayHit> RaycastAllSortedIgnoreOverride(const Camera& camera, vec2 screenPosition, std::uint32_t layerMask) {
  std::vector<RayHit> hits =
      RayCastAll(camera.ScreenRay(screenPosition), camera.farPlane - camera.nearPlane, camera.cullingMask & layerMask);
  dropUnpickable(hits);
  return hits;
}

std::vector<CameraRaycastHit> RacastQueryInAllCameras(vec2 screenPosition, bool allowOffCameraRectHits) {
  std::vector<CameraRaycastHit> all;
  for (Camera* camera : camerasOver(screenPosition, allowOffCameraRectHits))
    for (const RayHit& hit : hitsThrough(*camera, screenPosition)) all.push_back({camera, hit});
  return all;
}

std::optional<CameraRaycastHit> GetSingleHitInAllCameras(vec2 screenPosition, bool allowOffCameraRectHits) {
  for (Camera* camera : camerasOver(screenPosition, allowOffCameraRectHits)) {
    if (auto* instead = camera->Object().Find<IOverrideMouseManager>()) {
      if (const std::optional<CameraRaycastHit> hit = instead->GetBestHit(screenPosition)) return hit;
    } else if (const std::vector<RayHit> hits = hitsThrough(*camera, screenPosition); !hits.empty()) {
      return CameraRaycastHit{camera, hits.front()};
    }
  }
  return std::nullopt;
}

std::vector<SceneObject*> GetVisualHierarchy(SceneObject* object) {
  std::vector<SceneObject*> hierarchy;
  for (; object; object = object->Parent()) hierarchy.push_back(object);
  return hierarchy;
}

VisibleScreenRect GetLargestVisibleScreenRect(const SceneObject& object, const Bounds& box) {
  std::array<vec3, 8> inWorld = CornersOf(box);
  for (vec3& corner : inWorld) corner = TransformOf(object).PointToWorld(corner);

  VisibleScreenRect best;
  for (Camera* camera : Camera::All()) {
    if (!(camera->cullingMask & 1u << object.Layer)) continue;
    std::array<vec3, 8> onScreen;
    std::ranges::transform(inWorld, onScreen.begin(), std::bind_front(&Camera::WorldToScreen, camera));
    if (std::ranges::any_of(onScreen, [&](vec3 at) { return at.z < camera->nearPlane || at.z > camera->farPlane; }))
      continue;
    const ScreenRect shown =
        ScreenRect::Of(camera->PixelRect()).Intersection(ScreenRect::RectContainingPoints(onScreen));
    if (shown.Width * shown.Height >= best.rect.Width * best.rect.Height) best = {shown, camera};
  }
  return best;
}

VisibleScreenRect GetLargestVisibleScreenRect(const ComponentBounds& bounds) {
  return GetLargestVisibleScreenRect(bounds.Object(), bounds.Bounds());
}

}  // namespace client::core::RayUtil
