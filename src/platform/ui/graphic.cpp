#include "platform/ui/graphic.h"

#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/covered.h"

namespace platform {
namespace {

// Returns whether `flag` is set in all enabled canvas groups on an object and its ancestors. If a group has
// `ignoreParentGroups`, the groups above it don't count.
bool allGroups(const SceneObject& object, bool CanvasGroup::* flag) {
  for (const SceneObject* above = &object; above; above = above->Parent()) {
    const CanvasGroup* group = above->Find<CanvasGroup>();
    if (!group || !group->Enabled()) continue;
    if (!(group->*flag)) return false;
    if (group->ignoreParentGroups) return true;
  }
  return true;
}

// Returns where a ray meets the plane of an object: x and y in the object's own space, and as z the distance along the
// ray.
std::optional<vec3> meetPlane(const mat4& toWorld, const Ray& ray) {
  const vec3 right(toWorld[0]);
  const vec3 up(toWorld[1]);
  const vec3 normal = glm::cross(right, up);
  const float steepness = glm::dot(normal, ray.direction);
  if (steepness == 0) return std::nullopt;
  const vec3 toOrigin = vec3(toWorld[3]) - ray.origin;
  const float distance = glm::dot(normal, toOrigin) / steepness;
  if (distance < 0) return std::nullopt;
  const vec3 onPlane = ray.direction * distance - toOrigin;
  const float size = glm::dot(normal, normal);
  return vec3(glm::dot(glm::cross(onPlane, up), normal) / size, glm::dot(glm::cross(right, onPlane), normal) / size,
              distance);
}

}  // namespace

void Graphic::SetTint(std::optional<Color> color) {
  if (color == tint) return;
  tint = color;
  Redraw();
}

bool GroupsAllowInput(const SceneObject& object) { return allGroups(object, &CanvasGroup::interactable); }
bool GroupsStopPointers(const SceneObject& object) { return allGroups(object, &CanvasGroup::blocksRaycasts); }

void RaycastCanvases(vec2 position, std::vector<PointerHit>& hits) {
  const std::vector<Drawable*> drawn = DrawnOnCanvases();
  // The values for the previous graphic. The next graphic is usually on the same canvas, and can use them again.
  Canvas* canvas = nullptr;
  Camera* camera = nullptr;
  Ray ray;
  for (std::size_t i = drawn.size(); i-- > 0;) {
    if (!drawn[i]->VisibleArea().Contains(position)) continue;
    auto* graphic = dynamic_cast<Graphic*>(drawn[i]);
    if (!graphic || !graphic->raycastTarget || !graphic->ActiveAndEnabled()) continue;
    Canvas* own = CanvasOf(graphic->Object());
    if (!own) continue;
    if (own != canvas) {
      canvas = own;
      camera = canvas->EventCamera();
      ray = camera ? camera->ScreenRay(position) : Ray{vec3(position, -1e5f), vec3(0, 0, 1)};
    }
    Transform& transform = TransformOf(*graphic);
    const std::optional<vec3> point = meetPlane(transform.ToWorld(), ray);
    if (!point || !RectOf(*graphic).Area().Contains(vec2(*point)) || !GroupsStopPointers(graphic->Object())) continue;
    const Canvas& sorting = SortingCanvas(*canvas);
    hits.push_back({.object = &graphic->Object(),
                    .camera = camera,
                    .sortingLayer = sorting.sortingLayer,
                    .sortingOrder = sorting.sortingOrder,
                    .depth = static_cast<int>(i),
                    .distance = point->z,
                    .point = ray.At(point->z),
                    .normal = -transform.Forward()});
  }
}

DESCRIBE_RECORD(Graphic, Drawable, MEMBER(raycastTarget, "raycastTarget"), PROPERTY(OwnTint, SetTint, "color"))
DESCRIBE_RECORD(HitArea, Graphic)

}  // namespace platform
