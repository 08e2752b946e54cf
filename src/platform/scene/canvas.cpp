/*
 * Fits outermost canvases to the screen and finds the point of an object that lies under a screen
 * point. A nested canvas takes its event camera and scale from the outermost one, which Root()
 * finds. Fit() sizes the rectangle in design units and scales the transform to match, so
 * ScreenToLocal() can intersect a ray with the object's plane and get its answer in the same
 * units.
 */
#include "platform/scene/canvas.h"

#include <algorithm>

#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/window/window.h"

namespace platform {

Canvas& Canvas::Root() {
  Canvas* root = this;
  // Goes on to the top of the tree instead of stopping at the first canvas, so the last one found
  // is the outermost.
  for (const SceneObject* above = Object().Parent(); above; above = above->Parent())
    if (Canvas* canvas = above->Find<Canvas>()) root = canvas;
  return *root;
}

Camera* Canvas::EventCamera() {
  const Canvas& root = Root();
  if (root.mode == CanvasMode::Screen) return nullptr;
  // In camera mode this may be null. ScreenToLocal() then treats the canvas as drawn over
  // everything, just as Fit() places it.
  return root.mode == CanvasMode::World && !root.camera ? Camera::Main() : root.camera.Get();
}

Rect Canvas::PixelRect() const {
  if (mode != CanvasMode::Screen && camera) return camera->PixelRect();
  return {0, 0, static_cast<float>(Window::Main().Size().x), static_cast<float>(Window::Main().Size().y)};
}

float Canvas::Scale() const {
  const Canvas& root = const_cast<Canvas*>(this)->Root();
  if (root.mode == CanvasMode::World) return 1;
  // With a design of 1920 x 1080 and 1280 x 1080 pixels, stretch is (0.67, 1). All and Width give
  // 0.67, Height gives 1.
  const vec2 stretch = root.PixelRect().Size() / root.designSize;
  if (root.fit == CanvasFit::All) return std::min(stretch.x, stretch.y);
  return root.fit == CanvasFit::Width ? stretch.x : stretch.y;
}

void Canvas::Fit() {
  // A nested canvas keeps the rectangle that its own anchors give it, and a canvas in the world
  // keeps its size and place.
  if (mode == CanvasMode::World || &Root() != this) return;
  Transform& transform = TransformOf(*this);
  RectTransform& rect = RectOf(*this);
  const Rect pixels = PixelRect();
  const float scale = Scale();
  rect.SetAnchors(vec2(0.5f), vec2(0.5f));
  rect.SetPivot(vec2(0.5f));
  // The anchors coincide, so this is the full size: 960 x 540 pixels at a scale of 0.5 give 1920 x
  // 1080 units.
  rect.SetSizeDelta(pixels.Size() / scale);
  if (mode == CanvasMode::Screen || !camera) {
    transform.SetPosition(vec3(pixels.Center(), 0));
    transform.SetRotation(NoRotation);
    transform.SetLocalScale(vec3(scale));
  } else {
    const vec3 center = camera->ViewportToWorld({0.5f, 0.5f, planeDistance});
    const vec3 top = camera->ViewportToWorld({0.5f, 1, planeDistance});
    transform.SetPosition(center);
    transform.SetRotation(TransformOf(*camera).Rotation());
    // Twice the distance from center to top is the height that the camera sees at the plane.
    // Divided by the pixels, it gives world units per pixel. For a distance of 50, 1000 pixels and
    // a scale of 0.5, the result is 0.05.
    transform.SetLocalScale(vec3(scale * 2 * glm::distance(top, center) / pixels.height));
  }
}

Canvas* CanvasOf(const SceneObject& object) { return object.FindAbove<Canvas>(); }

std::optional<vec2> ScreenToLocal(const SceneObject& object, vec2 screenPoint) {
  Canvas* canvas = CanvasOf(object);
  Camera* camera = canvas ? canvas->EventCamera() : Camera::Main();
  // A canvas that is drawn over everything has no camera. Its ray runs along z, and begins in front of everything.
  const Ray ray = camera ? camera->ScreenRay(screenPoint) : Ray{vec3(screenPoint, -1e5f), vec3(0, 0, 1)};
  Transform& transform = TransformOf(object);
  float distance = 0;
  if (!Plane{transform.Forward(), transform.Position()}.Hit(ray, distance)) return std::nullopt;
  return vec2(transform.PointToLocal(ray.At(distance)));
}

bool ContainsScreenPoint(const SceneObject& object, vec2 screenPoint) {
  const std::optional<vec2> point = ScreenToLocal(object, screenPoint);
  // Both sides are in the object's own space, with the pivot as origin. RectOf() creates a
  // rectangle if the object has none.
  return point && RectOf(object).Area().Contains(*point);
}

DESCRIBE_RECORD(Canvas, void, MEMBER(mode, "mode"), MEMBER(camera, "camera"), MEMBER(planeDistance, "planeDistance"),
                MEMBER(sortingLayer, "sortingLayer"), MEMBER(sortingOrder, "sortingOrder"),
                MEMBER(overrideSorting, "overrideSorting"), MEMBER(designSize, "designSize"), MEMBER(fit, "fit"))
DESCRIBE_RECORD(CanvasGroup, void, MEMBER(alpha, "alpha"), MEMBER(interactable, "interactable"),
                MEMBER(blocksRaycasts, "blocksRaycasts"), MEMBER(ignoreParentGroups, "ignoreParentGroups"))
DESCRIBE_RECORD(ClipArea, void)

}  // namespace platform
