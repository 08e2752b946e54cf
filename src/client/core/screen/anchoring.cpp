/*
 * Calculates where things go on the screen: the area inside a border, the nearest position that
 * keeps an item visible, and the place of one box beside another. Calculations are done in pixels;
 * PositionRelative() converts a box from local units to pixels, lets CenterBeside() place it, and
 * converts the result back to a point in the world. ComponentScreenBorders looks for its camera
 * once, when it starts, but works out its rectangle anew at each call.
 */
#include "client/core/screen/anchoring.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "client/core/screen/resolution.h"
#include "platform/scene/camera.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "platform/window/window.h"
#include "runtime/log.h"

namespace client::core {
namespace {

// `position` is the item's center, so the limits move inwards by half its size. Between 0 and 100,
// an item of size 20 at 5 moves to 10. One of size 120 doesn't fit and gets 50. The test also
// ensures that std::clamp() never gets a lower limit above the upper one.
float positionWithinBounds(float position, float size, float min, float max) {
  return max - min > size ? std::clamp(position, min + size / 2, max - size / 2) : (min + max) / 2;
}

// `side` points from the source to the item. `slide` points along the shared side, towards the
// edges that are aligned; it is zero when the item is centered there.
struct AnchorDirections {
  vec2 side;
  vec2 slide;
};

AnchorDirections directionsOf(RectAlignmentAnchor::Anchor anchor) {
  using enum RectAlignmentAnchor::Anchor;
  const vec2 none{0, 0}, up{0, 1}, down{0, -1}, right{1, 0}, left{-1, 0};
  // clang-format off
  switch (anchor) {
    case TopCenter:                                      return {up, none};
    case TopAlignLeftEdges:     case TopLeftCorner:      return {up, left};
    case TopAlignRightEdges:    case TopRightCorner:     return {up, right};
    case BottomCenter:                                   return {down, none};
    case BottomAlignLeftEdges:  case BottomLeftCorner:   return {down, left};
    case BottomAlignRightEdges: case BottomRightCorner:  return {down, right};
    case RightCenter:                                    return {right, none};
    case RightAlignTopEdges:                             return {right, up};
    case RightAlignBottomEdges:                          return {right, down};
    case LeftCenter:                                     return {left, none};
    case LeftAlignTopEdges:                              return {left, up};
    case LeftAlignBottomEdges:                           return {left, down};
    case Middle:                                         return {none, none};
  }
  // clang-format on
  throw std::invalid_argument(fmt::format("Unexpected value: {}", static_cast<int>(anchor)));
}

}  // namespace

void ComponentScreenBorders::onStart() {
  camera = Object().FindAbove<platform::Camera>();
  // A canvas is enough, since Rect() falls back to it.
  if (!camera && !CanvasOf(Object())) LogError("ComponentScreenBorders:{} has no Camera.", Name());
}

ScreenRect ComponentScreenBorders::Rect() const {
  const Canvas* canvas = CanvasOf(Object());
  if (!camera && !canvas) return {};
  const vec2 screen = Window::Main().Size();
  const platform::Rect picture = camera ? camera->PixelRect() : canvas->PixelRect();
  // The borders are fractions of the whole window, even if the camera draws to only a part of it.
  // Rounding down keeps them at whole pixels: 0.1 of 1366 is 136.
  return ScreenRect::Between(picture.Min() + glm::floor(vec2(LeftBorder, BottomBorder) * screen),
                             picture.Max() - glm::floor(vec2(RightBorder, TopBorder) * screen));
}

std::uint64_t ComponentScreenBorders::Version() const {
  // Nothing reports a moved camera or a resized window here, so each request for the version
  // compares the rectangle with the last one seen. The change must be marked before the base class
  // returns its number, or the caller would get the old one.
  if (const ScreenRect now = Rect(); std::exchange(seen, now) != now) markDirty();
  return VersionedModel::Version();
}

DESCRIBE_RECORD(ComponentScreenBorders, void, MEMBER(LeftBorder, "leftBorder"), MEMBER(TopBorder, "topBorder"),
                MEMBER(RightBorder, "rightBorder"), MEMBER(BottomBorder, "bottomBorder"),
                MEMBER(GizmoColor, "gizmoColor"))

vec2 CameraUtil::PositionWithinScreenRect(const ScreenRect& screenRect, vec2 itemScreenSize, vec2 screenPoint) {
  return {positionWithinBounds(screenPoint.x, itemScreenSize.x, screenRect.Left(), screenRect.Right()),
          positionWithinBounds(screenPoint.y, itemScreenSize.y, screenRect.Bottom(), screenRect.Top())};
}

vec2 CameraUtil::CameraSizeAtDepth(const Camera& camera, float z) {
  // orthographicSize is half the height, and `z` has no effect on it. In perspective, half the
  // vertical angle gives half the height: 60 degrees at a distance of 10 give 2 * tan(30°) * 10,
  // about 11.5.
  const float height =
      2 * (camera.orthographic ? camera.orthographicSize : std::tan(glm::radians(camera.fieldOfView / 2)) * z);
  return {height * camera.Aspect(), height};
}

vec2 RectAlignmentAnchor::CenterBeside(const ScreenRect& source, vec2 size, Anchor anchor, float paddingInches) {
  const auto [side, slide] = directionsOf(anchor);
  // The distance between the centers at which the boxes are apart by just the padding. For widths
  // of 100 and 40, and 0.5 inches at 72 DPI, it is 70 + 36 = 106 pixels.
  const vec2 distance = (size + source.Size()) / 2.f + ScreenResolution::DPI() * paddingInches;
  // Half the difference in size aligns the edges: with widths of 100 and 40, a shift of 30 to the
  // right makes the right edges meet. For Middle both directions are zero, so the centers coincide
  // and the padding has no effect.
  return source.Center() + distance * side + (source.Size() - size) / 2.f * slide;
}

vec3 RectAlignmentAnchor::PositionRelative(const ScreenRect& source, const Bounds& element, const SceneObject& parent,
                                           Anchor anchor, float paddingInches, const Camera& camera, float zDepth) {
  const float pixelsPerUnit = Window::Main().Size().y / CameraUtil::CameraSizeAtDepth(camera, zDepth).y;
  // Converts lengths, not positions: the parent's scale and rotation matter, but not its position.
  const auto inPixels = [&](vec2 local) {
    // The fourth component, 0, leaves out the translation of the matrix.
    return vec2(TransformOf(parent).ToWorld() * vec4(local * pixelsPerUnit, 0, 0));
  };
  const vec2 centre = CenterBeside(source, inPixels(element.extents * 2.f), anchor, paddingInches);
  // The box needn't be centered on the object's own position, so its offset is subtracted to get
  // from the center of the box to the object.
  return camera.ScreenToWorld(vec3(centre - inPixels(element.center), zDepth));
}

}  // namespace client::core
