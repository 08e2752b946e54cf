/*
 * Computes rectangles on the screen from points, UI rectangles and 3D boxes, and combines them.
 * The two camera functions project corners to pixels and leave the rest to RectContainingPoints().
 * Comparisons go through Left(), Right(), Bottom() and Top(), so rectangles with a negative width
 * or height also work.
 */
#include "client/core/scene/screen_rect.h"

#include <array>
#include <glm/common.hpp>

#include "platform/scene/camera.h"
#include "platform/scene/rect_transform.h"

namespace client::core {

ScreenRect ScreenRect::RectContainingPoints(std::span<const vec3> points) {
  if (points.empty()) return {};
  // Starting from the first point instead of 0 keeps the origin of the screen out of the result.
  vec2 min = points.front(), max = min;
  for (const vec2 point : points) {
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  return Between(min, max);
}

ScreenRect ScreenRect::FromRectTransform(RectTransform& rectangle, const Camera& camera) {
  std::array<vec3, 4> corners = rectangle.WorldCorners();
  for (vec3& corner : corners) corner = camera.WorldToScreen(corner);
  return RectContainingPoints(corners);
}

ScreenRect ScreenRect::FromTransformedBoundsInCamera(const Bounds& box, const GlobalTransform& place,
                                                     const Camera& camera) {
  // All eight corners are projected, because after a rotation any of them can be the outermost on
  // the screen.
  std::array<vec3, 8> corners = CornersOf(box);
  for (vec3& corner : corners) corner = camera.WorldToScreen(place.TransformPoint(corner));
  return RectContainingPoints(corners);
}

bool ScreenRect::Intersects(const ScreenRect& other) const {
  return Left() <= other.Right() && other.Left() <= Right() && Bottom() <= other.Top() && other.Bottom() <= Top();
}

ScreenRect ScreenRect::Intersection(const ScreenRect& other) const {
  // Rectangles that only share an edge give a result of width or height 0 that still has its
  // position: x from 0 to 10 and from 10 to 15 give X = 10, Width = 0.
  return Intersects(other) ? Between(glm::max(Min(), other.Min()), glm::min(Max(), other.Max())) : ScreenRect();
}

void ScreenRect::Encapsulate(const ScreenRect& other) {
  // Only `other` is checked. A default rectangle that grows this way keeps the point (0, 0) inside
  // it.
  if (other.Width > 0 && other.Height > 0) *this = Between(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

}  // namespace client::core
