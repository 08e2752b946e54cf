/*
 * Intersects rectangles, boxes, planes and rays, and converts between angles, directions and
 * quaternions. Euler() and EulerDegrees() rely on the same order of axes, so a change to one needs
 * the matching change to the other.
 */
#include "platform/geometry.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>

namespace platform {

Rect Rect::Intersection(const Rect& other) const {
  const vec2 lower = glm::max(Min(), other.Min());
  // Keeps the size from getting negative: for x ranges 0 to 2 and 5 to 6, `lower` is 5 and `upper`
  // is max(5, 2) = 5, so the width is 0.
  const vec2 upper = glm::max(lower, glm::min(Max(), other.Max()));
  return Between(lower, upper);
}

std::optional<float> Bounds::Hit(const Ray& ray) const {
  // The box is the intersection of three slabs, one for each axis. From `enter` to `leave`, the ray lies in all slabs
  // that were checked so far.
  float enter = 0;
  float leave = std::numeric_limits<float>::infinity();
  for (int axis = 0; axis < 3; ++axis) {
    const float from = center[axis] - extents[axis] - ray.origin[axis];
    const float to = center[axis] + extents[axis] - ray.origin[axis];
    // A ray parallel to this slab is either in it all the way or never. Dividing by 0 below could
    // also give NaN.
    if (ray.direction[axis] == 0) {
      if (from > 0 || to < 0) return std::nullopt;
      continue;
    }
    // If the direction is negative, the ray meets the upper face first, so the two distances have
    // to be sorted.
    const auto [near, far] = std::minmax({from / ray.direction[axis], to / ray.direction[axis]});
    enter = std::max(enter, near);
    leave = std::min(leave, far);
  }
  if (enter > leave) return std::nullopt;
  return enter;
}

bool Plane::Hit(const Ray& ray, float& distance) const {
  const float approach = glm::dot(normal, ray.direction);
  const float away = glm::dot(normal, point - ray.origin);
  distance = std::abs(approach) < 1e-7f ? 0 : away / approach;
  return distance > 0;
}

quat Euler(vec3 degrees) {
  const vec3 angles = glm::radians(degrees);
  return glm::angleAxis(angles.y, vec3(0, 1, 0)) * glm::angleAxis(angles.x, vec3(1, 0, 0)) *
         glm::angleAxis(angles.z, vec3(0, 0, 1));
}

vec3 EulerDegrees(const quat& rotation) {
  const vec3 right = rotation * vec3(1, 0, 0);
  const vec3 up = rotation * vec3(0, 1, 0);
  const vec3 forward = rotation * vec3(0, 0, 1);
  // Euler() gives `forward.y` = -sin(x). Rounding can push it slightly past 1, where asin() would
  // return NaN.
  vec3 angles{std::asin(std::clamp(-forward.y, -1.0f, 1.0f)), 0, 0};
  if (std::abs(forward.y) < 0.99999f) {
    angles.y = std::atan2(forward.x, forward.z);
    angles.z = std::atan2(right.y, up.y);
  } else {
    // If `forward` points straight up or down, turns about y and z are the same thing.
    angles.y = std::atan2(-right.z, right.x);
  }
  vec3 degrees = glm::degrees(angles);
  // Brings -90 to 270, but a tiny negative angle such as -0.00005 becomes 0 instead of nearly 360.
  for (int axis = 0; axis < 3; ++axis)
    if (degrees[axis] < 0) degrees[axis] = degrees[axis] > -1e-4f ? 0 : degrees[axis] + 360;
  return degrees;
}

quat LookRotation(vec3 forward, vec3 up) {
  if (glm::dot(forward, forward) < 1e-12f) return NoRotation;
  const vec3 z = glm::normalize(forward);
  vec3 x = glm::cross(up, z);
  // If `forward` is parallel to `up`, their cross product has no direction, so another axis that
  // isn't parallel to `forward` replaces `up`.
  if (glm::dot(x, x) < 1e-10f) x = glm::cross(std::abs(z.z) < 0.9f ? vec3(0, 0, 1) : vec3(0, 1, 0), z);
  x = glm::normalize(x);
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

quat Slerp(const quat& from, const quat& to, float t) { return glm::slerp(from, to, std::clamp(t, 0.0f, 1.0f)); }

vec3 Lerp(vec3 from, vec3 to, float t) { return glm::mix(from, to, std::clamp(t, 0.0f, 1.0f)); }

bool NearlyEqual(vec3 one, vec3 other) { return glm::dot(one - other, one - other) < 1e-10f; }

bool NearlyEqual(const quat& one, const quat& other) { return std::abs(glm::dot(one, other)) > 1 - 1e-6f; }

}  // namespace platform
