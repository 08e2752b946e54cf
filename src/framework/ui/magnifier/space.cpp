/*
 * Converts between the screen and the world for content in front of a camera or on a canvas.
 * PointAt() and AreaOf() both prefer contentCamera and otherwise use the canvas of the content.
 */
#include "framework/ui/magnifier/space.h"

#include <algorithm>

#include "client/core/scene/or_throw.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/transform.h"

namespace framework::ui {

vec3 ZarqSpace::PointAt(const SceneObject& content, vec2 screenPoint) const {
  if (contentCamera) return contentCamera->ScreenToWorld(vec3(screenPoint, cameraDepth));
  // The point lies in the plane z = 0 of the root canvas. If ScreenToLocal() has no result, the
  // origin of that canvas is used.
  const SceneObject& canvas = OrThrow(CanvasOf(content)).Root().Object();
  return TransformOf(canvas).PointToWorld(vec3(ScreenToLocal(canvas, screenPoint).value_or(vec2(0)), 0));
}

ScreenRect ZarqSpace::AreaOf(const SceneObject& content, const Bounds& box, const GlobalTransform& place) const {
  const Camera* camera = contentCamera ? contentCamera.Get() : OrThrow(CanvasOf(content)).EventCamera();
  if (camera) return ScreenRect::FromTransformedBoundsInCamera(box, place, *camera);
  std::array<vec3, 8> corners = CornersOf(box);
  for (vec3& corner : corners) corner = place.TransformPoint(corner);
  // Without a camera, world coordinates are taken as screen coordinates.
  return ScreenRect::RectContainingPoints(corners);
}

ScreenRect ScreenAreaOf(const SceneObject& rectangle) {
  // The second value is half the size: 200 x 100 gives (100, 50, 0).
  const Rect& area = RectOf(rectangle).Area();
  return ZarqSpace().AreaOf(rectangle, {vec3(area.Center(), 0), vec3(area.Size() / 2.0f, 0)},
                            GlobalTransform::Of(rectangle));
}

}  // namespace framework::ui
