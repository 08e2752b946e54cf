#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "client/core/core.h"
#include "client/core/scene/screen_rect.h"
#include "platform/scene/collider.h"

// Finds what is under a point of the screen, and where an object appears on the screen, through all cameras.

namespace client::core {

struct CameraRaycastHit {
  Camera* camera = nullptr;
  RayHit hit;
};

// A component on a camera's object that determines what is under a point of the screen, instead of the usual ray cast.
class IOverrideMouseManager {
 public:
  virtual ~IOverrideMouseManager() = default;
  virtual std::vector<RayHit> GetHits(vec2 screenPosition) = 0;
  virtual std::optional<CameraRaycastHit> GetBestHit(vec2 screenPosition) = 0;
};

// A component that makes the collider on its object a window. The window shows what another camera sees, and a pointer
// on the window points at the objects in that picture.
class IMousethroughArea {
 public:
  virtual ~IMousethroughArea() = default;
  // GetMousethroughHits() returns everything that is behind the point `hit` of this window, in any order. GetBestHit()
  // returns only the nearest hit, or nullopt.
  virtual std::vector<CameraRaycastHit> GetMousethroughHits(const RayHit& hit) = 0;
  virtual std::optional<CameraRaycastHit> GetBestHit(const RayHit& hit) = 0;
  // This area shows the picture of another camera. `screenPoint` is a screen position of that camera. Returns the point
  // of the area that shows this position, in world coordinates.
  virtual vec3 MousethroughScreenToGlobalPoint(vec2 screenPoint) = 0;
};

// Connects a camera with the IMousethroughArea that shows its picture. The component is on the camera's object, and the
// camera shows the objects below that object.
class IMousethroughCamera {
 public:
  virtual ~IMousethroughCamera() = default;
  // Returns the object with the IMousethroughArea that shows the camera's picture. GetVisualHierarchy() treats that
  // object as the parent of the camera's object.
  virtual SceneObject* VirtualParent() = 0;
};

// The visible part of something on the screen, and the camera that shows it. If `camera` is null, no camera sees it.
struct VisibleScreenRect {
  ScreenRect rect;
  Camera* camera = nullptr;
};

namespace RayUtil {

// The usual ray cast ignores objects on this layer.
constexpr int UnpickedLayer = 2;

// Returns the enabled colliders under a point of the screen. Those of the camera that draws last come first, and those
// of each camera are sorted from near to far. What is behind a window (an IMousethroughArea) comes before the window.
// Cameras whose viewport doesn't contain the point are only considered if `allowOffCameraRectHits` is true.
std::vector<CameraRaycastHit> RacastQueryInAllCameras(vec2 screenPosition, bool allowOffCameraRectHits);
// Returns the enabled colliders under a point for one camera, from near to far. Ignores layers that the camera doesn't
// see or that aren't in `layerMask`. Casts a ray even if the camera has an IOverrideMouseManager to replace it.
std::vector<RayHit> RaycastAllSortedIgnoreOverride(const Camera& camera, vec2 screenPosition, std::uint32_t layerMask);
// Like RacastQueryInAllCameras(), but returns only the frontmost hit, or nullopt.
std::optional<CameraRaycastHit> GetSingleHitInAllCameras(vec2 screenPosition, bool allowOffCameraRectHits);

// If `hit` is on a window (an IMousethroughArea), returns what can be seen through it, or through several in a row.
// Returns `hit` itself if there is nothing behind it.
CameraRaycastHit SeenThrough(const CameraRaycastHit& hit);

// Returns the object and all objects above it, from the bottom up. If an IMousethroughArea shows the picture of a
// camera, the area's object counts as the parent of the camera's object.
std::vector<SceneObject*> GetVisualHierarchy(SceneObject* object);

// Returns the part of the screen where a camera shows the box, which is in the local space of `object`. If several
// cameras show the box, returns the largest rectangle. Ignores cameras that don't see the object's layer, or that don't
// have the whole box between their near and far planes.
VisibleScreenRect GetLargestVisibleScreenRect(const SceneObject& object, const Bounds& box);
VisibleScreenRect GetLargestVisibleScreenRect(const ComponentBounds& bounds);

}  // namespace RayUtil
}  // namespace client::core
