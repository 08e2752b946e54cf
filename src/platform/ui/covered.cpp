/*
 * Compares the sorting of an object's canvas with that of the first pointer hit at a screen point.
 */
#include "platform/ui/covered.h"

#include <utility>

#include "platform/ui/graphic.h"

namespace platform {

const Canvas& SortingCanvas(Canvas& canvas) {
  Canvas* sorting = &canvas;
  while (!sorting->overrideSorting) {
    const SceneObject* above = sorting->Object().Parent();
    Canvas* outer = above ? CanvasOf(*above) : nullptr;
    if (!outer) break;
    sorting = outer;
  }
  return *sorting;
}

bool IsCoveredAt(const SceneObject& object, vec2 screenPoint) {
  Canvas* canvas = CanvasOf(object);
  std::vector<PointerHit> hits;
  RaycastCanvases(screenPoint, hits);
  if (!canvas || hits.empty() || hits.front().camera) return false;
  const Canvas& own = SortingCanvas(*canvas);
  const PointerHit& top = hits.front();
  // An object shown by a camera lies behind any such hit. Otherwise layers decide before orders:
  // (1, 0) covers (0, 5), but equal pairs don't cover.
  return canvas->EventCamera() ||
         std::pair(top.sortingLayer, top.sortingOrder) > std::pair(own.sortingLayer, own.sortingOrder);
}

}  // namespace platform
