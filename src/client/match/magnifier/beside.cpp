#include "client/match/magnifier/beside.h"

#include <algorithm>
#include <vector>

#include "client/core/scene/or_throw.h"
#include "client/core/scene/screen_rect.h"
#include "client/ui/views/unit_view.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/image.h"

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
  const Rect pixels = ScreenAreaOf(anchor);
  const Rect seen = Rect::Between(pixels.Min() / overlay.Scale(), pixels.Max() / overlay.Scale());
  const vec2 size = RectOf(box).Size();
  RectOf(box).Place({0, 0}, {0, 0}, CornerBeside(seen, size, RectOf(overlay).Size()), size);
}

Rect ScreenAreaOf(const SceneObject& object) {
  std::vector<const SceneObject*> parts;
  if (object.Find<UnitView>())
    for (const Image* image : object.FindAllBelow<Image>())
      if (image->Enabled()) parts.push_back(&image->Object());
  if (parts.empty()) parts.push_back(&object);

  Canvas* const canvas = CanvasOf(object);
  const Camera* camera = canvas ? canvas->EventCamera() : nullptr;
  std::vector<vec3> corners;
  for (const SceneObject* part : parts)
    for (const vec3 corner : RectOf(*part).WorldCorners())
      corners.push_back(camera ? camera->WorldToScreen(corner) : corner);
  const ScreenRect seen = ScreenRect::RectContainingPoints(corners);
  return Rect::Between(seen.Min(), seen.Max());
}

}  // namespace client::match
