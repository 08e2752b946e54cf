#pragma once

#include <vector>

#include "client/core/core.h"
#include "platform/geometry.h"

// Lines that are drawn over the scene for debugging. The console command "bounds" shows them.

namespace runtime {
class SceneObject;
}
namespace platform {
class Painter;
}

namespace client::core {

class GizmosUtil;
struct ScreenRect;

// A component that draws lines to show something invisible, such as its bounds.
class IDrawGizmos {
 public:
  virtual ~IDrawGizmos() = default;
  virtual void DrawGizmos(GizmosUtil& gizmos) const = 0;
};

// Collects lines, and paints them over the scene. A line between two points of the world is painted once for each
// camera that sees it, at the place where that camera shows it. `canvas` is an object on a canvas that is drawn over
// everything.
class GizmosUtil {
 public:
  static constexpr int DEFAULT_CIRCLE_RESOLUTION = 32;

  explicit GizmosUtil(const SceneObject& canvas) : canvas(canvas) {}

  // The color of the next lines.
  Color color;
  // The next lines are only drawn for cameras that see this layer.
  int layer = 0;

  // Between two points of the world.
  void DrawLine(vec3 from, vec3 to);
  // A box in the space of an object.
  void DrawWireCube(const SceneObject& object, const Bounds& box, Color boxColor);
  void DrawWireCircle(vec3 center, vec3 axis, float radius, int resolution = DEFAULT_CIRCLE_RESOLUTION);
  // Draws a square around the plane's point, and a line in the direction of its normal.
  void DrawPlane(const Plane& plane, float size);
  void DrawScreenRect(const ScreenRect& rect, Color rectColor);

  void Paint(Painter& painter) const;

 private:
  // A line on the screen. Its points are in the local coordinates of `canvas`.
  struct Line {
    vec2 from, to;
    Color color;
  };
  void drawOnScreen(vec2 from, vec2 to);

  const SceneObject& canvas;
  std::vector<Line> lines;
};

}  // namespace client::core
