#include "client/ui/layout/canvas_space.h"

#include "platform/scene/rect_transform.h"
#include "platform/window/window.h"

namespace client::ui::UGUIUtil {

vec2 ScreenPointToCanvasPoint(vec2 screenPoint, Canvas& canvas) {
  return (screenPoint / vec2(Window::Main().Size()) - 0.5f) * RectOf(canvas.Root()).Size();
}

Rect ScreenRectToCanvasRect(const ScreenRect& screenRect, Canvas& canvas) {
  return Rect::Between(ScreenPointToCanvasPoint(screenRect.Min(), canvas),
                       ScreenPointToCanvasPoint(screenRect.Max(), canvas));
}

ScreenRect CanvasRectToScreenRect(const Rect& canvasRect, Canvas& canvas) {
  const vec2 size = RectOf(canvas.Root()).Size();
  const auto toScreen = [&](vec2 point) { return (point / size + 0.5f) * canvas.PixelRect().Size(); };
  return ScreenRect::Between(toScreen(canvasRect.Min()), toScreen(canvasRect.Max()));
}

vec2 PositionRectWithinRect(const ScreenRect& element, const ScreenRect& boundary) {
  const vec2 play = glm::max(boundary.Size() - element.Size(), 0.0f) / 2.0f;
  return glm::clamp(element.Center(), boundary.Center() - play, boundary.Center() + play);
}

}  // namespace client::ui::UGUIUtil
