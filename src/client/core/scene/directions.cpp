#include "client/core/scene/directions.h"

#include <algorithm>
#include <cmath>

#include "foundation/json/json.h"
#include "platform/scene/transform.h"

namespace client::core {
namespace {

float scalerOf(Direction direction) {
  return direction == Direction::Positive ? 1.0f : direction == Direction::Negative ? -1.0f : 0.0f;
}

// Returns the angle, in radians, by which `from` must be turned about `normal` to point in the direction of `to`. It
// may be negative.
float signedAngleBetween(vec3 from, vec3 to, vec3 normal) {
  const float angle = std::acos(std::clamp(glm::dot(glm::normalize(from), glm::normalize(to)), -1.0f, 1.0f));
  return glm::dot(from, glm::cross(to, normal)) < 0 ? -angle : angle;
}

}  // namespace

vec3 Direction3::ToScaler() const { return {scalerOf(X), scalerOf(Y), scalerOf(Z)}; }

vec3 LocalPositionRelativeToAnchor(const Bounds& box, const Direction3& direction) {
  return box.extents * direction.ToScaler() - box.center;
}

void FaceAlongPlane(const SceneObject& object, vec3 directionToFace, vec3 originalFacing, vec3 planeNormal) {
  // A vector of length 0 has no direction. The object then faces `originalFacing`.
  const bool isDirection = glm::length(directionToFace) > 0.00001f;
  const float angle = isDirection ? signedAngleBetween(originalFacing, directionToFace, planeNormal) : 0;
  TransformOf(object).SetLocalRotation(glm::angleAxis(angle, glm::normalize(planeNormal)));
}

DESCRIBE_RECORD(Direction3, void, MEMBER(X, "x"), MEMBER(Y, "y"), MEMBER(Z, "z"))

}  // namespace client::core
