/*
 * Converts points between the world, the camera's viewport (0 to 1 in both directions) and the
 * window's pixels, and tests what the camera can see. The camera looks along its positive z axis.
 * halfView() gives the extent of the view and PixelRect() its place in the window; the conversions
 * build on these two, so they follow changes of the window or the transform at once.
 */
#include "platform/scene/camera.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/window/window.h"
#include "runtime/scene.h"

namespace platform {

std::vector<Camera*> Camera::All() {
  std::vector<Camera*> cameras = Listed<Camera>::All();
  std::erase_if(cameras, [](const Camera* camera) { return !IsLive(*camera); });
  // The id settles equal depths, so that their order doesn't change between calls.
  std::ranges::sort(cameras, {}, [](const Camera* camera) { return std::pair(camera->depth, camera->InstanceId()); });
  return cameras;
}

Camera* Camera::WithTag(std::string_view tag) {
  for (SceneObject* object : Scenes::Main().WithTag(tag))
    if (Camera* camera = object->Find<Camera>(); camera && camera->ActiveAndEnabled()) return camera;
  return nullptr;
}

Rect Camera::PixelRect() const {
  const vec2 window = Window::Main().Size();
  return {viewport.x * window.x, viewport.y * window.y, viewport.width * window.x, viewport.height * window.y};
}

float Camera::Aspect() const {
  // A window without height would otherwise cause a division by zero.
  const Rect pixels = PixelRect();
  return pixels.height > 0 ? pixels.width / pixels.height : 1;
}

vec2 Camera::halfView(float distance) const {
  // Half the height: a field of view of 90 degrees gives 10 at distance 10. An orthographic view
  // ignores the distance.
  const float height = orthographic ? orthographicSize : distance * std::tan(glm::radians(fieldOfView) / 2);
  return {height * Aspect(), height};
}

mat4 Camera::ViewProjection() const {
  Transform& transform = TransformOf(*this);
  // Built from rotation and position only, so the object's scale doesn't affect the view.
  mat4 pose = glm::mat4_cast(transform.Rotation());
  pose[3] = vec4(transform.Position(), 1);
  const vec2 half = halfView(1);
  const mat4 projection = orthographic ? glm::orthoLH(-half.x, half.x, -half.y, half.y, nearPlane, farPlane)
                                       : glm::perspectiveLH(glm::radians(fieldOfView), Aspect(), nearPlane, farPlane);
  return projection * glm::inverse(pose);
}

vec3 Camera::WorldToViewport(vec3 point) const {
  Transform& transform = TransformOf(*this);
  const vec3 seen = glm::inverse(transform.Rotation()) * (point - transform.Position());
  // A point exactly beside the camera has no place on the screen, so it gets one far outside.
  const float distance = std::abs(seen.z) < 1e-6f ? 1e-6f : seen.z;
  // With 90 degrees and aspect 1, a point 5 to the right at depth 10 gets x = 0.75. In
  // perspective, points behind the camera come out mirrored; the negative z tells them apart.
  return {vec2(seen) / halfView(distance) / 2.0f + 0.5f, seen.z};
}

vec3 Camera::ViewportToWorld(vec3 point) const {
  Transform& transform = TransformOf(*this);
  // Here z is the depth along the view direction, not the distance from the camera.
  const vec3 seen(halfView(point.z) * (vec2(point) * 2.0f - 1.0f), point.z);
  return transform.Position() + transform.Rotation() * seen;
}

vec3 Camera::WorldToScreen(vec3 point) const {
  const Rect pixels = PixelRect();
  const vec3 seen = WorldToViewport(point);
  return {pixels.Min() + vec2(seen) * pixels.Size(), seen.z};
}

vec3 Camera::ScreenToWorld(vec3 point) const {
  const Rect pixels = PixelRect();
  return ViewportToWorld({(vec2(point) - pixels.Min()) / pixels.Size(), point.z});
}

Ray Camera::ViewportRay(vec2 point) const {
  const vec3 near = ViewportToWorld({point, nearPlane});
  // Two depths give the direction for both projections; the ray starts on the near plane.
  const vec3 further = ViewportToWorld({point, nearPlane + 1});
  return {near, glm::normalize(further - near)};
}

Ray Camera::ScreenRay(vec2 point) const {
  const Rect pixels = PixelRect();
  return ViewportRay((point - pixels.Min()) / pixels.Size());
}

bool Camera::Sees(const Bounds& box) const {
  // Checks the six planes of the view frustum. In clip space, these are where x, y or z equals w or -w.
  const mat4 rows = glm::transpose(ViewProjection());
  for (int axis = 0; axis < 3; ++axis) {
    for (const vec4 side : {rows[3] + rows[axis], rows[3] - rows[axis]}) {
      // How far the box extends towards the inside of the plane. Only the sign of the sum counts,
      // so the planes needn't be normalised. A box outside near a corner of the frustum can still
      // pass.
      const float reach = glm::dot(glm::abs(vec3(side)), box.extents);
      if (glm::dot(side, vec4(box.center, 1)) + reach < 0) return false;
    }
  }
  return true;
}

DESCRIBE_RECORD(Camera, void, MEMBER(orthographic, "orthographic"), MEMBER(fieldOfView, "fieldOfView"),
                MEMBER(orthographicSize, "orthographicSize"), MEMBER(nearPlane, "near"), MEMBER(farPlane, "far"),
                MEMBER(depth, "depth"), MEMBER(cullingMask, "cullingMask"), MEMBER(viewport, "viewport"),
                MEMBER(clear, "clear"), MEMBER(background, "background"))

}  // namespace platform
