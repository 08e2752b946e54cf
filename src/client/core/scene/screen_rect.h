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
  // The smallest one around the points, whose z doesn't count. All zero when there are none.
  static ScreenRect RectContainingPoints(std::span<const vec3> points);
  // Around something as a camera sees it, even where that lies behind the camera.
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
  // Touching is enough.
  bool Intersects(const ScreenRect& other) const;
  // All zero where they don't meet.
  ScreenRect Intersection(const ScreenRect& other) const;
  // Grows around the other one, if that has a positive width and height.
  void Encapsulate(const ScreenRect& other);

  friend bool operator==(const ScreenRect&, const ScreenRect&) = default;
};

}  // namespace client::core
