/*
 * Turns the window's safe area, in pixels, into offsets of the object's edges, in canvas units.
 * watch() fingerprints the window's values that arrange() passes to AreaWithin().
 */
#include "client/ui/layout/safe_area.h"

#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/window/window.h"

namespace client::ui {

Rect SafeAreaTransform::AreaWithin(const Rect& safeArea, vec2 screen) const {
  // On a screen 1000 wide with a safe area from 40 to 960, a left share of 0.5 and a right share
  // of 1 give an area from 20 to 960.
  const vec2 lower = safeArea.Min() * vec2(percentages.x, percentages.y);
  const vec2 upper = (screen - safeArea.Max()) * vec2(percentages.width, percentages.height);
  return Rect::Between(lower, screen - upper);
}

void SafeAreaTransform::watch(Fingerprint& print) {
  const Rect safeArea = Window::Main().SafeArea();
  print << safeArea.Min() << safeArea.Max() << vec2(Window::Main().Size());
}

void SafeAreaTransform::arrange(Axis) {
  Canvas* const canvas = CanvasOf(Object());
  if (!canvas) return;
  const vec2 screen = Window::Main().Size();
  const Rect area = AreaWithin(Window::Main().SafeArea(), screen);
  const float unitsPerPixel = canvas->Root().designSize.y / screen.y;
  // The second offset is measured from the upper right corner, so it is negative where an inset is
  // kept clear: 960 - 1000 = -40 pixels.
  RectOf(*this).SetOffsets(area.Min() * unitsPerPixel, (area.Max() - screen) * unitsPerPixel);
}

DESCRIBE_RECORD(SafeAreaTransform, void, MEMBER(percentages, "percentages"))

}  // namespace client::ui
