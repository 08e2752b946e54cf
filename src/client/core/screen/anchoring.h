#pragma once

#include <cstdint>

#include "client/core/scene/screen_rect.h"
#include "foundation/attributes/versioned_model.h"
#include "foundation/json/class_info.h"
#include "foundation/util/enum_names.h"

// Placing one thing beside another, and keeping it on the screen.

namespace client::core {

// The part of the screen that is inside a border. The border is measured from the edges of what a camera shows. The
// camera is the one on this object or above it. If there is none, the edges of the object's canvas count instead.
class ComponentScreenBorders final : public Component, public VersionedModel, public IDrawGizmos {
 public:
  // Fractions of the screen's width or height.
  float LeftBorder = 0.1f;
  float TopBorder = 0.1f;
  float RightBorder = 0.1f;
  float BottomBorder = 0.1f;
  Color GizmoColor{1, 0, 0};

  // Camera() returns nullptr until the component has started. Rect() returns an empty rectangle if there is neither a
  // camera nor a canvas.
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

// Returns the center nearest to `screenPoint` at which an item of this size is completely inside the rectangle. Along
// an axis on which it doesn't fit, it is centered.
vec2 PositionWithinScreenRect(const ScreenRect& screenRect, vec2 itemScreenSize, vec2 screenPoint);

// The width and height of what the camera sees at a distance, in units of the world.
vec2 CameraSizeAtDepth(const Camera& camera, float z);

}  // namespace CameraUtil

namespace RectAlignmentAnchor {

// Where to place a box beside another one. For example, TopAlignLeftEdges places it above the other box and aligns
// their left edges. The corners are only other names: TopLeftCorner means the same as TopAlignLeftEdges.
VORN_ENUM(Anchor, TopCenter, TopAlignRightEdges, RightAlignTopEdges, RightCenter, RightAlignBottomEdges,
          BottomAlignRightEdges, BottomCenter, BottomAlignLeftEdges, LeftAlignBottomEdges, LeftCenter,
          LeftAlignTopEdges, TopAlignLeftEdges, TopLeftCorner, TopRightCorner, BottomLeftCorner, BottomRightCorner,
          Middle);

// Returns the center of something that is placed next to `source`. Both sizes are in pixels.
vec2 CenterBeside(const ScreenRect& source, vec2 size, Anchor anchor, float paddingInches);

// Returns where an object must be in the world, at `zDepth` from the camera, for its box to appear next to `source`.
// The box, `element`, is in the local space of `parent`.
vec3 PositionRelative(const ScreenRect& source, const Bounds& element, const SceneObject& parent, Anchor anchor,
                      float paddingInches, const Camera& camera, float zDepth);

}  // namespace RectAlignmentAnchor
}  // namespace client::core
