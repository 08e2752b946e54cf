/*
 * Casts rays through the cameras at a screen point and, in the other direction, projects a box
 * onto the screen. Both follow windows: a hit on an IMousethroughArea leads on to the hits behind
 * it, and a corner seen by a camera with an IMousethroughCamera moves to the window that shows its
 * picture. camerasOver() sets the order of the cameras, and hitsThrough() chooses between a
 * camera's IOverrideMouseManager and the usual ray cast. Nested windows are handled by recursion
 * for hits and by GetVisualHierarchy() for boxes.
 */
#include "client/core/scene/picking.h"

#include <algorithm>
#include <array>
#include <functional>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "platform/scene/camera.h"
#include "platform/scene/transform.h"

namespace client::core::RayUtil {
namespace {

std::vector<Camera*> camerasOver(vec2 point, bool allowOffCameraRectHits) {
  std::vector<Camera*> cameras = Camera::All();
  if (!allowOffCameraRectHits) std::erase_if(cameras, [&](Camera* each) { return !each->PixelRect().Contains(point); });
  // The negated depth puts depth 5 before depth 1. Cameras of equal depth are ordered by their id,
  // so the result doesn't depend on the order of Camera::All().
  std::ranges::sort(cameras, {}, [](const Camera* each) { return std::pair(-each->depth, each->InstanceId()); });
  return cameras;
}

void dropUnpickable(std::vector<RayHit>& hits) {
  std::erase_if(hits, [](const RayHit& hit) { return !hit.collider || !hit.collider->Enabled(); });
}

std::vector<RayHit> hitsThrough(const Camera& camera, vec2 point) {
  auto* instead = camera.Object().Find<IOverrideMouseManager>();
  // The mask has every bit set except that of UnpickedLayer. Hits from an override aren't filtered
  // by layer here.
  if (!instead) return RaycastAllSortedIgnoreOverride(camera, point, ~(1u << UnpickedLayer));
  std::vector<RayHit> hits = instead->GetHits(point);
  dropUnpickable(hits);
  return hits;
}

IMousethroughArea* windowAt(const RayHit& hit) {
  return hit.collider ? hit.collider->Object().Find<IMousethroughArea>() : nullptr;
}

// If `hit` is on a window (an object with an IMousethroughArea), adds everything that is behind this point of the
// window. If that includes another window, the objects behind the other window are added first.
void addHitsBehind(const RayHit& hit, std::vector<CameraRaycastHit>& all) {
  IMousethroughArea* const window = windowAt(hit);
  if (!window) return;
  const std::vector<CameraRaycastHit> behind = window->GetMousethroughHits(hit);
  // If window A shows window B and B shows an object, this adds the object, then B, and the caller
  // adds A after them. Windows must not show each other in a circle, or the recursion has no end.
  for (const CameraRaycastHit& each : behind) addHitsBehind(each.hit, all);
  all.insert(all.end(), behind.begin(), behind.end());
}

// Returns the points of the world where the corners of an object can be seen. Usually, these are the corners
// themselves. But if the object is shown in a window (an IMousethroughArea), or in a window within another one, they
// are points of the outermost window. Returns an empty list if a corner isn't between the near and far planes of a
// window's camera.
std::vector<vec3> carriedThroughWindows(const SceneObject& object, std::vector<vec3> corners) {
  // Goes from the object outwards, so that each outer camera gets the points that the inner window
  // has produced.
  for (const SceneObject* each : GetVisualHierarchy(&const_cast<SceneObject&>(object))) {
    auto* const through = each->Find<IMousethroughCamera>();
    if (!through) continue;
    const Camera& camera = OrThrow(each->Find<Camera>());
    auto& window = OrThrow(OrThrow(through->VirtualParent()).Find<IMousethroughArea>());
    for (vec3& corner : corners) {
      const vec3 seen = camera.WorldToScreen(corner);
      if (seen.z < camera.nearPlane || seen.z > camera.farPlane) return {};
      corner = window.MousethroughScreenToGlobalPoint(vec2(seen));
    }
  }
  return corners;
}

}  // namespace

std::vector<RayHit> RaycastAllSortedIgnoreOverride(const Camera& camera, vec2 screenPosition, std::uint32_t layerMask) {
  std::vector<RayHit> hits =
      RayCastAll(camera.ScreenRay(screenPosition), camera.farPlane - camera.nearPlane, camera.cullingMask & layerMask);
  // Nothing here sorts: the order from near to far comes from RayCastAll(), and removing elements
  // keeps it.
  dropUnpickable(hits);
  return hits;
}

std::vector<CameraRaycastHit> RacastQueryInAllCameras(vec2 screenPosition, bool allowOffCameraRectHits) {
  std::vector<CameraRaycastHit> all;
  for (Camera* camera : camerasOver(screenPosition, allowOffCameraRectHits))
    for (const RayHit& hit : hitsThrough(*camera, screenPosition)) {
      addHitsBehind(hit, all);
      all.push_back({camera, hit});
    }
  return all;
}

std::optional<CameraRaycastHit> GetSingleHitInAllCameras(vec2 screenPosition, bool allowOffCameraRectHits) {
  for (Camera* camera : camerasOver(screenPosition, allowOffCameraRectHits)) {
    if (auto* instead = camera->Object().Find<IOverrideMouseManager>()) {
      // If the override has no hit, the search goes on with the next camera. A hit is returned as
      // it is, without SeenThrough().
      if (const std::optional<CameraRaycastHit> hit = instead->GetBestHit(screenPosition)) return hit;
    } else if (const std::vector<RayHit> hits = hitsThrough(*camera, screenPosition); !hits.empty()) {
      return SeenThrough({camera, hits.front()});
    }
  }
  return std::nullopt;
}

CameraRaycastHit SeenThrough(const CameraRaycastHit& hit) {
  IMousethroughArea* const window = windowAt(hit.hit);
  const std::optional<CameraRaycastHit> behind = window ? window->GetBestHit(hit.hit) : std::nullopt;
  // Follows window after window until one has nothing behind the point or the hit isn't on a
  // window.
  return behind ? SeenThrough(*behind) : hit;
}

std::vector<SceneObject*> GetVisualHierarchy(SceneObject* object) {
  std::vector<SceneObject*> hierarchy;
  while (object) {
    hierarchy.push_back(object);
    auto* const through = object->Find<IMousethroughCamera>();
    // A null from VirtualParent() ends the walk, even if the object has a real parent.
    object = through ? through->VirtualParent() : object->Parent();
  }
  return hierarchy;
}

VisibleScreenRect GetLargestVisibleScreenRect(const SceneObject& object, const Bounds& box) {
  const std::array<vec3, 8> corners = CornersOf(box);
  std::vector<vec3> inWorld(corners.begin(), corners.end());
  for (vec3& corner : inWorld) corner = TransformOf(object).PointToWorld(corner);
  inWorld = carriedThroughWindows(object, std::move(inWorld));

  VisibleScreenRect best;
  for (Camera* camera : Camera::All()) {
    // A camera with an IMousethroughCamera is skipped, because carriedThroughWindows() has already
    // moved the corners of what it shows onto its window.
    if (!(camera->cullingMask & 1u << object.Layer) || camera->Object().Find<IMousethroughCamera>()) continue;
    std::vector<vec3> onScreen(inWorld.size());
    std::ranges::transform(inWorld, onScreen.begin(), std::bind_front(&Camera::WorldToScreen, camera));
    if (std::ranges::any_of(onScreen, [&](vec3 at) { return at.z < camera->nearPlane || at.z > camera->farPlane; }))
      continue;
    const ScreenRect shown =
        ScreenRect::Of(camera->PixelRect()).Intersection(ScreenRect::RectContainingPoints(onScreen));
    // If two areas are equal, the later camera wins.
    if (shown.Width * shown.Height >= best.rect.Width * best.rect.Height) best = {shown, camera};
  }
  return best;
}

VisibleScreenRect GetLargestVisibleScreenRect(const ComponentBounds& bounds) {
  return GetLargestVisibleScreenRect(bounds.Object(), bounds.Bounds());
}

}  // namespace client::core::RayUtil
