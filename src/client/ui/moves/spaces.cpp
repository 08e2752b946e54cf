/*
 * Converts places by way of screen pixels: the source camera turns a place into pixels, and the
 * target camera turns pixels into a place. A canvas over the screen has no camera and already
 * counts in pixels, so its half of the conversion is skipped.
 */
#include "client/ui/moves/spaces.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/transform.h"

namespace client::ui {
namespace {

// Returns the camera that shows the object; nullptr on a canvas over the screen.
Camera* cameraOf(const SceneObject& object) {
  Canvas* canvas = CanvasOf(object);
  return canvas ? canvas->EventCamera() : Camera::Main();
}

// A point behind the camera counts as just in front of it.
float depthOf(const Camera& camera, vec3 point) { return std::max(camera.WorldToScreen(point).z, camera.nearPlane); }

// If the camera sees 10 units from bottom to top at this depth, on 1000 pixels, the result is
// 0.01.
float unitsPerPixel(const Camera& camera, float depth) {
  const float height = glm::distance(camera.ViewportToWorld({0, 0, depth}), camera.ViewportToWorld({0, 1, depth}));
  return height / camera.PixelRect().height;
}

}  // namespace

GlobalTransform AsSeenFrom(const GlobalTransform& place, const SceneObject& from, const SceneObject& to) {
  const Camera* source = cameraOf(from);
  const Camera* target = cameraOf(to);
  GlobalTransform seen = place;
  // This also covers two canvases over the screen, where both cameras are nullptr.
  if (source == target) return seen;
  if (source) {
    seen.position = vec3(vec2(source->WorldToScreen(place.position)), 0);
    seen.scale /= unitsPerPixel(*source, depthOf(*source, place.position));
    seen.rotation = glm::inverse(TransformOf(*source).Rotation()) * seen.rotation;
  }
  if (target) {
    // The depth comes from `to`, because the pixel position no longer holds one.
    const float depth = depthOf(*target, TransformOf(to).Position());
    seen.position = target->ScreenToWorld(vec3(vec2(seen.position), depth));
    seen.scale *= unitsPerPixel(*target, depth);
    seen.rotation = TransformOf(*target).Rotation() * seen.rotation;
  }
  return seen;
}

LocalTransform PlaceUnder(const SceneObject& object, const SceneObject& parent) {
  if (object.Parent() == &parent) return LocalTransform::Of(object);
  return AsSeenFrom(GlobalTransform::Of(object), object, parent).ToLocal(&parent);
}

void SetParentAsSeen(SceneObject& object, SceneObject& parent) {
  if (object.Parent() == &parent) return;
  // Must be computed before the parent changes; afterwards PlaceUnder() would just return the
  // current local place.
  const LocalTransform place = PlaceUnder(object, parent);
  object.SetParent(&parent);
  place.ApplyToTransform(object);
}

}  // namespace client::ui
