#pragma once

#include <span>

#include "client/core/core.h"
#include "client/core/scene/placement.h"
#include "platform/geometry.h"

namespace platform {
class Camera;
class RectTransform;
}  // namespace platform

namespace client::core {

// A rectangle in pixels from the lower left corner of the screen. Unlike with Rect, all four edges belong to it, and
// its width and height may be negative: it then reaches to the left, or down.
struct ScreenRect {
  float X = 0, Y = 0, Width = 0, Height = 0;

  static ScreenRect Of(const Rect& rect) { return {rect.x, rect.y, rect.width, rect.height}; }
  static ScreenRect Between(vec2 lowerLeft, vec2 upperRight) { return Of(Rect::Between(lowerLeft, upperRight)); }
  // Returns the smallest rectangle around the points, ignoring their z. All its values are 0 if there are no points.
  static ScreenRect RectContainingPoints(std::span<const vec3> points);
  // Return the rectangle around something as the camera sees it, even if it is behind the camera.
  static ScreenRect FromRectTransform(RectTransform& rectangle, const Camera& camera);
  static ScreenRect FromTransformedBoundsInCamera(const Bounds& box, const GlobalTransform& place,
                                                  const Camera& camera);

  float Left() const { return Width < 0 ? X + Width : X; }
  float Right() const { return Width < 0 ? X : X + Width; }
  float Bottom() const { return Height < 0 ? Y + Height : Y; }
  float Top() const { return Height < 0 ? Y : Y + Height; }
  vec2 Min() const { return {Left(), Bottom()}; }
  vec2 Max() const { return {Right(), Top()}; }
  vec2 Center() const { return {X + Width / 2, Y + Height / 2}; }
  vec2 Size() const { return {Width, Height}; }

  bool Contains(vec2 point) const { return Intersects({point.x, point.y, 0, 0}); }
  // Rectangles that only touch also intersect.
  bool Intersects(const ScreenRect& other) const;
  // Returns a rectangle whose values are all 0 if the two don't intersect.
  ScreenRect Intersection(const ScreenRect& other) const;
  // Grows to include the other rectangle, unless its width or height is 0 or negative.
  void Encapsulate(const ScreenRect& other);

  friend bool operator==(const ScreenRect&, const ScreenRect&) = default;
};

}  // namespace client::core
