#include "client/match/magnifier/beside.h"

#include <algorithm>
#include <array>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/screen_rect.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"

namespace client::match {

vec2 CornerBeside(const Rect& anchor, vec2 box, vec2 screen) {
  constexpr float gap = 10;
  constexpr float padding = 20;
  const vec2 last = screen - box - padding;

  vec2 corner = anchor.Center() - box / 2.f;
  if (const float above = anchor.y + anchor.height + gap; above <= last.y) {
    corner.y = above;
  } else if (const float below = anchor.y - gap - box.y; below >= padding) {
    corner.y = below;
  } else {
    corner.x = anchor.Center().x > screen.x / 2 ? anchor.x - gap - box.x : anchor.x + anchor.width + gap;
  }
  return {std::min(std::max(corner.x, padding), last.x), std::min(std::max(corner.y, padding), last.y)};
}

void PlaceBeside(SceneObject& box, const SceneObject& anchor) {
  Canvas& overlay = OrThrow(CanvasOf(box));
  Canvas* const home = CanvasOf(anchor);
  const Camera* camera = home ? home->EventCamera() : nullptr;
  std::array<vec3, 4> corners = RectOf(anchor).WorldCorners();
  for (vec3& corner : corners) corner = (camera ? camera->WorldToScreen(corner) : corner) / overlay.Scale();
  const ScreenRect seen = ScreenRect::RectContainingPoints(corners);

  const vec2 size = RectOf(box).Size();
  const vec2 corner = CornerBeside(Rect::Between(seen.Min(), seen.Max()), size, RectOf(overlay).Size());
  RectOf(box).Place({0, 0}, {0, 0}, corner, size);
}

}  // namespace client::match
