#pragma once

#include <cstdint>

#include "client/core/scene/screen_rect.h"
#include "foundation/attributes/versioned_model.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"

// Placing one thing beside another, and keeping it on the screen.

namespace client::core {

// The part of a camera's picture that lies within a border. The camera is on its object, or above; on a canvas that no
// camera shows, it is the part of the canvas.
class ComponentScreenBorders final : public Component, public VersionedModel, public IDrawGizmos {
 public:
  // Fractions of the screen's width or height.
  float LeftBorder = 0.1f;
  float TopBorder = 0.1f;
  float RightBorder = 0.1f;
  float BottomBorder = 0.1f;
  Color GizmoColor{1, 0, 0};

  // None until it has started. Where there is neither a camera nor a canvas, the rectangle is zero.
  platform::Camera* Camera() const { return camera.Get(); }
  ScreenRect Rect() const;
  std::uint64_t Version() const override;
  void DrawGizmos(GizmosUtil& gizmos) const override { gizmos.DrawScreenRect(Rect(), GizmoColor); }

  RECORD(ComponentScreenBorders);

 private:
  void onStart() override;

  Ref<platform::Camera> camera;
  mutable ScreenRect seen;
};

namespace CameraUtil {

// The centre nearest to `screenPoint` at which an item lies wholly within the rectangle. Along an axis on which it
// doesn't fit, it is centred.
vec2 PositionWithinScreenRect(const ScreenRect& screenRect, vec2 itemScreenSize, vec2 screenPoint);

// The width and height of what the camera sees at a distance, in units of the world.
vec2 CameraSizeAtDepth(const Camera& camera, float z);

}  // namespace CameraUtil

namespace RectAlignmentAnchor {

// The side on which a box is put, and the edges that are in line. A corner is the same as its edge: TopLeftCorner is
// TopAlignLeftEdges.
VORN_ENUM(Anchor, TopCenter, TopAlignRightEdges, RightAlignTopEdges, RightCenter, RightAlignBottomEdges,
          BottomAlignRightEdges, BottomCenter, BottomAlignLeftEdges, LeftAlignBottomEdges, LeftCenter,
          LeftAlignTopEdges, TopAlignLeftEdges, TopLeftCorner, TopRightCorner, BottomLeftCorner, BottomRightCorner,
          Middle);

// The centre of something that lies beside `source`. Both sizes are in pixels.
vec2 CenterBeside(const ScreenRect& source, vec2 size, Anchor anchor, float paddingInches);

// Where in the world, at `zDepth` from the camera, an object must stand for its box to lie beside `source`. The box is
// in the space of `parent`.
vec3 PositionRelative(const ScreenRect& source, const Bounds& element, const SceneObject& parent, Anchor anchor,
                      float paddingInches, const Camera& camera, float zDepth);

}  // namespace RectAlignmentAnchor
}  // namespace client::core
