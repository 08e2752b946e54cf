/*
 * Computes world matrices only when they are asked for. A setter just marks its transform as
 * stale. update() first brings the parent up to date through Version(), then recomputes if the
 * transform is stale or the parent's version isn't the one seen last. A change high in the tree
 * thus reaches a descendant at its next query, without a walk down the tree.
 */
#include "platform/scene/transform.h"

#include <glm/gtc/matrix_transform.hpp>

#include "platform/scene/rect_transform.h"

namespace platform {
namespace {

// The last version that any transform has got. All transforms share this counter, so no two have the same version. An
// object can therefore recognize by its parent's version that the parent has moved, or that it has a new parent.
std::int64_t lastVersion = 0;

// Leaves an axis as it is where the divisor is 0: (2, 4, 6) by (2, 0, 3) gives (1, 4, 2).
vec3 divide(vec3 value, vec3 by) {
  for (int axis = 0; axis < 3; ++axis)
    if (by[axis] != 0) value[axis] /= by[axis];
  return value;
}

}  // namespace

Transform::Transform(const SceneObject& object) : object(object) {}
Transform::~Transform() = default;

Transform& TransformOf(const SceneObject& object) {
  if (!object.Place) object.Place = std::make_unique<Transform>(object);
  return static_cast<Transform&>(*object.Place);
}

Transform* Transform::parent() const {
  const SceneObject* above = object.Parent();
  return above ? &TransformOf(*above) : nullptr;
}

vec3 Transform::LocalPosition() {
  if (rect) update();
  return localPosition;
}

void Transform::SetLocalPosition(vec3 position) {
  // LocalPosition() runs update() first, so the shift is measured from the current place and not
  // from an outdated one.
  if (rect) rect->anchoredPosition += vec2(position) - vec2(LocalPosition());
  if (position == localPosition) return;
  localPosition = position;
  changed();
}

void Transform::SetLocalRotation(const quat& rotation) {
  if (rotation == localRotation) return;
  localRotation = rotation;
  changed();
}

void Transform::SetLocalScale(vec3 scale) {
  if (scale == localScale) return;
  localScale = scale;
  changed();
}

// Multiplies the rotations up the chain instead of taking them from the matrix, which also
// contains the scales.
quat Transform::Rotation() {
  const Transform* above = parent();
  return above ? const_cast<Transform*>(above)->Rotation() * localRotation : localRotation;
}

vec3 Transform::LossyScale() {
  Transform* above = parent();
  return above ? above->LossyScale() * localScale : localScale;
}

void Transform::SetPosition(vec3 position) {
  Transform* above = parent();
  SetLocalPosition(above ? above->PointToLocal(position) : position);
}

void Transform::SetRotation(const quat& rotation) {
  Transform* above = parent();
  SetLocalRotation(above ? glm::inverse(above->Rotation()) * rotation : rotation);
}

const mat4& Transform::ToWorld() {
  update();
  return toWorld;
}

mat4 Transform::ToLocal() { return glm::inverse(ToWorld()); }

std::int64_t Transform::Version() {
  update();
  return version;
}

void Transform::update() {
  Transform* above = parent();
  // 0 stands for no parent. Versions that update() hands out start at 1, so the loss of a parent
  // is noticed too.
  const std::int64_t aboveVersion = above ? above->Version() : 0;
  if (!stale && aboveVersion == seenParentVersion) return;
  seenParentVersion = aboveVersion;
  stale = false;
  if (rect) rect->update(above);

  mat4 toParent = glm::mat4_cast(localRotation);
  // Scaling the columns of the rotation means that a point is scaled first, then rotated, then
  // moved.
  for (int axis = 0; axis < 3; ++axis) toParent[axis] *= localScale[axis];
  toParent[3] = vec4(localPosition, 1);
  // The parent's matrix can be read directly, because the call of Version() above has updated it.
  toWorld = above ? above->toWorld * toParent : toParent;
  version = ++lastVersion;
}

void SetParentInPlace(SceneObject& object, SceneObject* parent) {
  Transform& transform = TransformOf(object);
  // These must be read before SetParent(), as they would be computed from the new parent
  // afterwards.
  const vec3 position = transform.Position();
  const quat rotation = transform.Rotation();
  const vec3 scale = transform.LossyScale();
  object.SetParent(parent);
  transform.SetPosition(position);
  transform.SetRotation(rotation);
  // A world scale of 6 below a parent of scale 2 becomes a local scale of 3.
  transform.SetLocalScale(parent ? divide(scale, TransformOf(*parent).LossyScale()) : scale);
}

}  // namespace platform
