/*
 * Turns debug shapes into lines on a canvas and paints them as one mesh. The shape methods split a
 * shape into lines, DrawLine() projects a line of the world through the cameras, and
 * drawOnScreen() stores it in the canvas's local coordinates with the current color. Color and
 * layer are kept between calls, so DrawWireCube() leaves both changed for the lines that follow.
 * Paint() only reads the stored lines.
 */
#include "client/core/scene/gizmos.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstdint>

#include "client/core/scene/screen_rect.h"
#include "platform/drawing/painter.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/transform.h"

namespace client::core {
namespace {

constexpr float lineWidth = 2;

}  // namespace

void GizmosUtil::drawOnScreen(vec2 from, vec2 to) {
  Transform& space = TransformOf(canvas);
  lines.push_back({vec2(space.PointToLocal(vec3(from, 0))), vec2(space.PointToLocal(vec3(to, 0))), color});
}

void GizmosUtil::Paint(Painter& painter) const {
  std::vector<MeshVertex> vertices;
  std::vector<std::uint32_t> triangles;
  for (const Line& line : lines) {
    const vec2 way = line.to - line.from;
    // Half the width to each side: a way of (10, 0) gives a side of (0, 1). The minimum of 0.01
    // avoids a division by zero when both ends coincide.
    const vec2 side = vec2(-way.y, way.x) / std::max(glm::length(way), 0.01f) * (lineWidth / 2);
    const auto first = static_cast<std::uint32_t>(vertices.size());
    for (const vec2 corner : {line.from - side, line.from + side, line.to + side, line.to - side})
      vertices.push_back({.position = vec3(corner, 0), .color = line.color});
    // The two triangles share the corners 0 and 2. The second line starts at vertex 4 and gets 4,
    // 5, 6, 4, 6, 7.
    for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
  }
  painter.Mesh(nullptr, vertices, triangles);
}

void GizmosUtil::DrawLine(vec3 from, vec3 to) {
  for (const Camera* camera : Camera::All()) {
    const vec3 start = camera->WorldToScreen(from), end = camera->WorldToScreen(to);
    // A line with one end nearer than the near plane is left out whole, not cut off there.
    if ((camera->cullingMask & 1u << layer) && std::min(start.z, end.z) >= camera->nearPlane)
      drawOnScreen(vec2(start), vec2(end));
  }
}

void GizmosUtil::DrawWireCube(const SceneObject& object, const Bounds& box, Color boxColor) {
  color = boxColor;
  layer = object.Layer;
  std::array<vec3, 8> corners = CornersOf(box);
  for (vec3& corner : corners) corner = TransformOf(object).PointToWorld(corner);
  // On a canvas that is drawn over everything, positions in the world are positions on the screen.
  Canvas* const on = CanvasOf(object);
  const bool isFlat = on && !on->EventCamera();
  // Two corners are connected by an edge if their indices differ in exactly one bit.
  for (unsigned one = 0; one < corners.size(); ++one)
    for (unsigned other = one + 1; other < corners.size(); ++other)
      if (std::has_single_bit(one ^ other))
        isFlat ? drawOnScreen(vec2(corners[one]), vec2(corners[other])) : DrawLine(corners[one], corners[other]);
}

void GizmosUtil::DrawWireCircle(vec3 center, vec3 axis, float radius, int resolution) {
  resolution = std::max(resolution, 3);
  const vec3 normal = glm::normalize(axis);
  // The cross product of parallel vectors is 0 and can't be normalized, so a normal close to the z
  // axis uses y instead.
  const vec3 across = std::abs(normal.z) < 0.9f ? vec3(0, 0, 1) : vec3(0, 1, 0);
  const vec3 start = glm::normalize(glm::cross(normal, across)) * radius;
  const auto pointAt = [&](int step) {
    return center +
           glm::angleAxis(glm::radians(360.0f * static_cast<float>(step) / static_cast<float>(resolution)), normal) *
               start;
  };
  for (int step = 0; step < resolution; ++step) DrawLine(pointAt(step), pointAt(step + 1));
}

void GizmosUtil::DrawPlane(const Plane& plane, float size) {
  // Four steps of 90 degrees make a square whose corners are `size` away from the point.
  DrawWireCircle(plane.point, plane.normal, size, 4);
  DrawLine(plane.point, plane.point + plane.normal);
}

void GizmosUtil::DrawScreenRect(const ScreenRect& rect, Color rectColor) {
  color = rectColor;
  const vec2 low = rect.Min(), high = rect.Max(), corners[] = {low, {low.x, high.y}, high, {high.x, low.y}};
  for (int corner = 0; corner < 4; ++corner) drawOnScreen(corners[corner], corners[(corner + 1) % 4]);
}

}  // namespace client::core
