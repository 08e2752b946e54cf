#pragma once

#include <vector>

#include "client/core/core.h"
#include "platform/geometry.h"

// Lines over the scene, for whoever looks for a fault: the console's word "bounds" shows them.

namespace runtime {
class SceneObject;
}
namespace platform {
class Painter;
}

namespace client::core {

class GizmosUtil;
struct ScreenRect;

// A component that shows in lines what can't be seen of it.
class IDrawGizmos {
 public:
  virtual ~IDrawGizmos() = default;
  virtual void DrawGizmos(GizmosUtil& gizmos) const = 0;
};

// Draws as all cameras see it, into the space of an object that lies on a canvas over everything.
class GizmosUtil {
 public:
  static constexpr int DEFAULT_CIRCLE_RESOLUTION = 32;

  explicit GizmosUtil(const SceneObject& canvas) : canvas(canvas) {}

  // Of the lines that follow.
  Color color;
  // Only cameras that see this layer count.
  int layer = 0;

  // Between two points of the world.
  void DrawLine(vec3 from, vec3 to);
  // A box in the space of an object.
  void DrawWireCube(const SceneObject& object, const Bounds& box, Color boxColor);
  void DrawWireCircle(vec3 center, vec3 axis, float radius, int resolution = DEFAULT_CIRCLE_RESOLUTION);
  // A square around a point of the plane, and the way that it faces.
  void DrawPlane(const Plane& plane, float size);
  void DrawScreenRect(const ScreenRect& rect, Color rectColor);

  void Paint(Painter& painter) const;

 private:
  // In the space of the canvas.
  struct Line {
    vec2 from, to;
    Color color;
  };
  void drawOnScreen(vec2 from, vec2 to);

  const SceneObject& canvas;
  std::vector<Line> lines;
};

}  // namespace client::core
