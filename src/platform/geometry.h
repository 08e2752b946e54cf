#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <optional>

#include "platform/platform.h"

// Coordinates in the whole program, unless a comment says otherwise: x points right, y up, z away from the viewer.
// Angles are in degrees. The origin of the screen is its bottom left corner, so y grows upwards there, too.

namespace platform {

using glm::ivec2;
using glm::mat4;
using glm::quat;
using glm::vec2;
using glm::vec3;
using glm::vec4;

constexpr quat NoRotation{1, 0, 0, 0};

// Red, green, blue and opacity, each from 0 to 1. In files "#rrggbb", "#rrggbbaa" or a name: see ParseColor().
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
  // Returns the area that both rectangles have in common. If there is none, its width or height is 0.
  Rect Intersection(const Rect& other) const;
  friend bool operator==(const Rect&, const Rect&) = default;
};

// An axis-aligned box.
struct Bounds {
  vec3 center{0};
  vec3 extents{0};  // half its size

  vec3 Min() const { return center - extents; }
  vec3 Max() const { return center + extents; }
  // Returns the distance along the ray at which it enters the box: 0 if it begins inside, nullopt if it misses.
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

  // Returns whether the ray meets the plane ahead of its origin. `distance` is set in any case: negative if the plane
  // lies behind the origin, 0 if the ray is parallel to it.
  bool Hit(const Ray& ray, float& distance) const;
};

// Returns the rotation by these angles: first about the z axis, then about x, then about y.
quat Euler(vec3 degrees);
// The angles of a rotation, each from 0 up to 360.
vec3 EulerDegrees(const quat& rotation);
// The rotation that turns z to `forward` and y as near to `up` as that allows.
quat LookRotation(vec3 forward, vec3 up = {0, 1, 0});
// Interpolates between two rotations on the shortest way; `t` is clamped to the range from 0 to 1.
quat Slerp(const quat& from, const quat& to, float t);
// Interpolates between two positions; `t` is clamped to the range from 0 to 1.
vec3 Lerp(vec3 from, vec3 to, float t);

// Both return whether two values are equal except for rounding errors. Two opposite quaternions are the same rotation.
bool NearlyEqual(vec3 one, vec3 other);
bool NearlyEqual(const quat& one, const quat& other);

}  // namespace platform
