#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <optional>

#include "platform/platform.h"

// Space, for everybody: x points right, y up, z away from the viewer. Angles are degrees. On the screen and on canvases
// the origin is the bottom left corner, so y grows upwards there, too.

namespace platform {

using glm::ivec2;
using glm::mat4;
using glm::quat;
using glm::vec2;
using glm::vec3;
using glm::vec4;

constexpr quat NoRotation{1, 0, 0, 0};

// Red, green, blue and opacity, each from 0 to 1. In files "#rrggbb" or "#rrggbbaa".
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  Color WithOpacity(float opacity) const { return {r, g, b, a * opacity}; }
  friend Color operator*(Color one, Color other) {
    return {one.r * other.r, one.g * other.g, one.b * other.b, one.a * other.a};
  }
  friend bool operator==(const Color&, const Color&) = default;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  static Rect Between(vec2 lowerLeft, vec2 upperRight) {
    return {lowerLeft.x, lowerLeft.y, upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y};
  }
  vec2 Min() const { return {x, y}; }
  vec2 Max() const { return {x + width, y + height}; }
  vec2 Size() const { return {width, height}; }
  vec2 Center() const { return {x + width / 2, y + height / 2}; }
  // The left and lower edges belong to it, the others don't.
  bool Contains(vec2 point) const {
    return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
  }
  // Without width or height where they don't meet.
  Rect Intersection(const Rect& other) const;
  friend bool operator==(const Rect&, const Rect&) = default;
};

// A box along the axes.
struct Bounds {
  vec3 center{0};
  vec3 extents{0};  // half its size

  vec3 Min() const { return center - extents; }
  vec3 Max() const { return center + extents; }
  // The distance along a ray at which it enters the box, 0 from within.
  std::optional<float> Hit(const struct Ray& ray) const;
};

struct Ray {
  vec3 origin{0};
  vec3 direction{0, 0, 1};  // of length 1

  vec3 At(float distance) const { return origin + direction * distance; }
};

struct Plane {
  vec3 normal{0, 1, 0};
  vec3 point{0};

  // Whether the ray meets the plane ahead of its origin. The distance is told either way: negative behind the origin,
  // 0 where they are parallel.
  bool Hit(const Ray& ray, float& distance) const;
};

// Rotations by angles about the axes: about z first, then x, then y.
quat Euler(vec3 degrees);
// The angles of a rotation, each from 0 up to 360.
vec3 EulerDegrees(const quat& rotation);
// The rotation that turns z to `forward` and y as near to `up` as that allows.
quat LookRotation(vec3 forward, vec3 up = {0, 1, 0});
// Between two rotations on the shortest way; `t` is held within 0 and 1.
quat Slerp(const quat& from, const quat& to, float t);
// The same between two places.
vec3 Lerp(vec3 from, vec3 to, float t);

// Whether two differ by no more than computing with them brings along. Two opposite quaternions are one rotation.
bool NearlyEqual(vec3 one, vec3 other);
bool NearlyEqual(const quat& one, const quat& other);

}  // namespace platform
