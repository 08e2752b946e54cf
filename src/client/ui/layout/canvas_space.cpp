/*
 * Converts points, lengths and rectangles between screen pixels and canvas units by scaling with
 * the size of the canvas root. An object's bounds reach the screen in two steps, through
 * GetBoundsAsCanvasRect() and then CanvasRectToScreenRect(). The last two functions need no
 * canvas: they compare an element with a boundary, both on the screen.
 */
#include "client/ui/layout/canvas_space.h"

#include <fmt/format.h>

#include <stdexcept>
#include <string_view>

#include "client/core/scene/picking.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/transform.h"
#include "platform/window/window.h"

namespace client::ui::UGUIUtil {

// The division gives 0 to 1 across the window, and subtracting a half moves the origin to the
// center. With a window of 1000 x 500 pixels and a canvas of 800 x 400 units, (750, 250) becomes
// (0.25, 0) * (800, 400) = (200, 0).
vec2 ScreenPointToCanvasPoint(vec2 screenPoint, Canvas& canvas) {
  return (screenPoint / vec2(Window::Main().Size()) - 0.5f) * RectOf(canvas.Root()).Size();
}

Rect ScreenRectToCanvasRect(const ScreenRect& screenRect, Canvas& canvas) {
  return Rect::Between(ScreenPointToCanvasPoint(screenRect.Min(), canvas),
                       ScreenPointToCanvasPoint(screenRect.Max(), canvas));
}

ScreenRect CanvasRectToScreenRect(const Rect& canvasRect, Canvas& canvas) {
  // CanvasVectorToScreenVector() only scales, so the origin has to be moved from the center to the
  // lower left corner first.
  const vec2 middle = RectOf(canvas.Root()).Size() / 2.0f;
  return ScreenRect::Between(CanvasVectorToScreenVector(canvasRect.Min() + middle, canvas),
                             CanvasVectorToScreenVector(canvasRect.Max() + middle, canvas));
}

vec2 CanvasVectorToScreenVector(vec2 canvasVector, Canvas& canvas) {
  return canvasVector / RectOf(canvas.Root()).Size() * canvas.PixelRect().Size();
}

Rect GetBoundsAsCanvasRect(const Bounds& box, const GlobalTransform& place, Canvas& canvas) {
  const auto onCanvas = [&](vec3 corner) {
    return vec2(TransformOf(canvas.Root()).PointToLocal(place.TransformPoint(corner)));
  };
  return Rect::Between(onCanvas(box.center - box.extents), onCanvas(box.center + box.extents));
}

ScreenRect GetVisibleScreenRect(const ComponentBounds& bounds) {
  Canvas* const canvas = CanvasOf(bounds.Object());
  if (!canvas || canvas->EventCamera()) return RayUtil::GetLargestVisibleScreenRect(bounds).rect;
  return CanvasRectToScreenRect(GetBoundsAsCanvasRect(bounds.Bounds(), GlobalTransform::Of(bounds.Object()), *canvas),
                                *canvas);
}

vec2 PositionRectWithinRect(const ScreenRect& element, const ScreenRect& boundary) {
  // How far the center of `element` may be from that of `boundary` on either side. An element 40
  // wide in a boundary from 0 to 100 has a play of 30, so its center is clamped to 20 to 80. The
  // lower limit of 0 is what centers an element that is too large.
  const vec2 play = glm::max(boundary.Size() - element.Size(), 0.0f) / 2.0f;
  return glm::clamp(element.Center(), boundary.Center() - play, boundary.Center() + play);
}

vec2 GetScreenRectOutOfBoundsDimensions(const ScreenRect& element, const ScreenRect& boundary,
                                        bool overExtendFailsSilently) {
  vec2 out(0);
  for (int axis = 0; axis < 2; ++axis) {
    const float size = element.Size()[axis], room = boundary.Size()[axis];
    if (size > room && !overExtendFailsSilently) {
      const std::string_view side = axis == 0 ? "Width" : "Height";
      throw std::invalid_argument(
          fmt::format("smallerRect is not smaller than boundaryRect! smallerRect.{}: {}; boundaryRect.{}: {}", side,
                      size, side, room));
    }
    // An element that fits can't extend beyond both sides, so one value per axis is enough. In a
    // boundary from 0 to 100, an element from 90 to 120 gives 20, and one from -10 to 20 gives
    // -10.
    const float below = element.Min()[axis] - boundary.Min()[axis], above = element.Max()[axis] - boundary.Max()[axis];
    if (size > room)
      out[axis] = element.Center()[axis] - boundary.Center()[axis];
    else if (below < 0 || above > 0)
      out[axis] = below < 0 ? below : above;
  }
  return out;
}

}  // namespace client::ui::UGUIUtil
