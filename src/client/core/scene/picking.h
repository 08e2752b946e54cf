#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "client/core/core.h"
#include "client/core/scene/screen_rect.h"
#include "platform/scene/collider.h"

// Between the screen and the scene, through all cameras.

namespace client::core {

struct CameraRaycastHit {
  Camera* camera = nullptr;
  RayHit hit;
};

// On a camera's object: tells in its place what lies under a point of the screen.
class IOverrideMouseManager {
 public:
  virtual ~IOverrideMouseManager() = default;
  virtual std::vector<RayHit> GetHits(vec2 screenPosition) = 0;
  virtual std::optional<CameraRaycastHit> GetBestHit(vec2 screenPosition) = 0;
};

// On a collider's object, which is a window to what another camera sees: a pointer on it points at that.
class IMousethroughArea {
 public:
  virtual ~IMousethroughArea() = default;
  // What lies behind a point of it, in any order; and the nearest of that.
  virtual std::vector<CameraRaycastHit> GetMousethroughHits(const RayHit& hit) = 0;
  virtual std::optional<CameraRaycastHit> GetBestHit(const RayHit& hit) = 0;
  // Where a point of the other camera's picture shows in the world.
  virtual vec3 MousethroughScreenToGlobalPoint(vec2 screenPoint) = 0;
};

// On the object of a camera that sees its own children through such a window.
class IMousethroughCamera {
 public:
  virtual ~IMousethroughCamera() = default;
  // The window: what the camera shows counts as standing in it.
  virtual SceneObject* VirtualParent() = 0;
};

// As much of something as a camera shows. Without a camera, none sees it.
struct VisibleScreenRect {
  ScreenRect rect;
  Camera* camera = nullptr;
};

namespace RayUtil {

// What stands on this layer is never hit.
constexpr int UnpickedLayer = 2;

// The enabled colliders under a point of the screen: those of the camera that draws last come first, and for each
// camera from near to far. A camera is asked about a point outside its viewport only when that is allowed.
std::vector<CameraRaycastHit> RacastQueryInAllCameras(vec2 screenPosition, bool allowOffCameraRectHits);
// Those of one camera, of the layers that it sees and that are asked for, whatever stands on its object.
std::vector<RayHit> RaycastAllSortedIgnoreOverride(const Camera& camera, vec2 screenPosition, std::uint32_t layerMask);
// The first of those under a point in all cameras.
std::optional<CameraRaycastHit> GetSingleHitInAllCameras(vec2 screenPosition, bool allowOffCameraRectHits);

// What a pointer on a window points at, through any number of them; of anything else, the same.
CameraRaycastHit SeenThrough(const CameraRaycastHit& hit);

// The object and all above it, upwards. What a window shows stands in that window.
std::vector<SceneObject*> GetVisualHierarchy(SceneObject* object);

// Where a box in the space of an object shows largest. Only cameras count that see its layer and have all of it between
// their near and far planes.
VisibleScreenRect GetLargestVisibleScreenRect(const SceneObject& object, const Bounds& box);
VisibleScreenRect GetLargestVisibleScreenRect(const ComponentBounds& bounds);

}  // namespace RayUtil
}  // namespace client::core
