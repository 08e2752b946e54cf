/*
 * Casts rays against box colliders. RayCastAll() filters the listed colliders by state and layer,
 * lets hit() test each remaining one in the collider's local space, and sorts the results by
 * distance.
 */
#include "platform/scene/collider.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_inverse.hpp>

#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/scene.h"

namespace platform {
namespace {

std::optional<RayHit> hit(BoxCollider& collider, const Ray& ray, float length) {
  Transform& transform = TransformOf(collider);
  const mat4 toLocal = transform.ToLocal();
  // The direction isn't normalized in local space, so that distances stay in world units.
  const Ray local{vec3(toLocal * vec4(ray.origin, 1)), vec3(toLocal * vec4(ray.direction, 0))};
  const Bounds box{collider.center, glm::abs(collider.size) / 2.0f};
  const std::optional<float> distance = box.Hit(local);
  // A ray that begins inside of the box doesn't hit it.
  if (!distance || *distance <= 0 || *distance > length) return std::nullopt;

  // Scales the hit point so that the faces lie at -1 and 1; the coordinate with the largest
  // magnitude then tells which face was hit. With extents (2, 1, 1), the offset (1, 1, 0) becomes
  // (0.5, 1, 0), so the normal is (0, 1, 0).
  const vec3 onBox = (local.At(*distance) - box.center) / glm::max(box.extents, vec3(1e-6f));
  int axis = 0;
  for (int other = 1; other < 3; ++other)
    if (std::abs(onBox[other]) > std::abs(onBox[axis])) axis = other;
  vec3 normal{0};
  normal[axis] = onBox[axis] < 0 ? -1.0f : 1.0f;
  // The inverse transpose keeps the normal perpendicular to its face even if the object is scaled
  // unevenly.
  const glm::mat3 turned = glm::inverseTranspose(glm::mat3(transform.ToWorld()));
  return RayHit{ray.At(*distance), glm::normalize(turned * normal), *distance, &collider};
}

}  // namespace

Bounds BoxCollider::WorldBounds() const {
  const mat4& toWorld = TransformOf(*this).ToWorld();
  Bounds bounds{.center = vec3(toWorld * vec4(center, 1))};
  // Adds up how far each half edge reaches along the world axes. A unit box turned by 45 degrees
  // about z gets 0.354 + 0.354 = 0.707 in x and y.
  for (int axis = 0; axis < 3; ++axis) bounds.extents += glm::abs(vec3(toWorld[axis]) * size[axis] / 2.0f);
  return bounds;
}

std::vector<RayHit> RayCastAll(const Ray& ray, float length, std::uint32_t layers) {
  std::vector<RayHit> hits;
  for (BoxCollider* collider : Listed<BoxCollider>::All()) {
    // The shift binds tighter than &, so this tests the bit of the object's layer.
    if (!IsLive(*collider) || !(layers >> collider->Object().Layer & 1)) continue;
    if (auto found = hit(*collider, ray, length)) hits.push_back(*found);
  }
  // Must be stable, so that hits at equal distances keep the order of the list.
  std::ranges::stable_sort(hits, {}, &RayHit::distance);
  return hits;
}

DESCRIBE_RECORD(BoxCollider, void, MEMBER(center, "center"), MEMBER(size, "size"))

}  // namespace platform
