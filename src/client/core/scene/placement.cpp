/*
 * Calculates places made of position, scale and rotation, and reads them from transforms or writes
 * them back. The templates serve both place types. placeBelow() does the conversion for both
 * ToGlobal() methods, through a matrix that it takes apart again.
 * GlobalTransform::ApplyToTransform() compares with Approximately() to decide what to write, while
 * the == operators use NearlyEqual().
 */
#include "client/core/scene/placement.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <limits>

#include "platform/scene/transform.h"

namespace client::core {
namespace {

template <class Vector>
bool approximatelyInEach(const Vector& one, const Vector& other) {
  for (int i = 0; i < Vector::length(); ++i)
    if (!Approximately(one[i], other[i])) return false;
  return true;
}

template <class Place>
Place placeBetween(const Place& start, const Place& end, float t) {
  // The braces rely on both types declaring position, scale and rotation in this order.
  return {platform::Lerp(start.position, end.position, t), platform::Lerp(start.scale, end.scale, t),
          Slerp(start.rotation, end.rotation, t)};
}

template <class Place>
bool samePlace(const Place& one, const Place& other) {
  return NearlyEqual(one.position, other.position) && NearlyEqual(one.scale, other.scale) &&
         NearlyEqual(one.rotation, other.rotation);
}

template <class Place>
mat4 matrixOfPlace(const Place& place) {
  // A point is scaled first, then rotated, then moved, as in GlobalTransform::TransformPoint().
  return glm::scale(glm::translate(mat4(1), place.position) * glm::mat4_cast(place.rotation), place.scale);
}

GlobalTransform placeBelow(const mat4& parent, const LocalTransform& local) {
  // Four zeros aren't a rotation. The result then keeps the parent's axes and scale, and only the
  // position of `local` counts.
  const bool isRotation = local.rotation != quat(0, 0, 0, 0);
  const mat4 world = isRotation ? parent * matrixOfPlace(local) : parent;
  const vec3 forward = world[2];
  // The lengths of the columns are the scale: 3 below a parent of 2 gives 6. If z is scaled to 0,
  // there is no forward direction to build a rotation from.
  return {parent * vec4(local.position, 1),
          {glm::length(world[0]), glm::length(world[1]), glm::length(world[2])},
          Approximately(forward, vec3(0)) ? NoRotation : LookRotation(forward, world[1])};
}

}  // namespace

bool Approximately(float one, float other) {
  const float tolerance = 0.000001f * std::max(std::abs(one), std::abs(other));
  // For 1000 and 1000.0005 the tolerance is about 0.001, so they count as equal. The lower limit
  // is needed for two zeros, because 0 < 0 would be false.
  return std::abs(other - one) < std::max(tolerance, 8 * std::numeric_limits<float>::denorm_min());
}
bool Approximately(vec2 one, vec2 other) { return approximatelyInEach(one, other); }
bool Approximately(vec3 one, vec3 other) { return approximatelyInEach(one, other); }
// A quaternion and its negation are the same rotation, but they differ here.
bool Approximately(const quat& one, const quat& other) { return approximatelyInEach(one, other); }

std::array<vec3, 8> CornersOf(const Bounds& box) {
  std::array<vec3, 8> corners;
  // The bits 4, 2 and 1 of the index choose the side on x, y and z: corner 5 is at +x, -y, +z.
  // GizmosUtil::DrawWireCube() finds the edges by these bits.
  for (int i = 0; i < 8; ++i)
    corners[i] = box.center + box.extents * vec3(i & 4 ? 1 : -1, i & 2 ? 1 : -1, i & 1 ? 1 : -1);
  return corners;
}

GlobalTransform GlobalTransform::Of(const SceneObject& object) {
  Transform& transform = TransformOf(object);
  return {transform.Position(), transform.LossyScale(), transform.Rotation()};
}

GlobalTransform GlobalTransform::Lerp(const GlobalTransform& start, const GlobalTransform& end, float t) {
  return placeBetween(start, end, t);
}

void GlobalTransform::ApplyToTransform(const SceneObject& object) const {
  Transform& transform = TransformOf(object);
  if (!Approximately(transform.Position(), position)) transform.SetPosition(position);
  if (!Approximately(transform.Rotation(), rotation)) transform.SetRotation(rotation);

  // On an axis on which the parent's scale is 0, no local scale can give the wanted result.
  vec3 localScale = scale;
  if (const SceneObject* parent = object.Parent()) {
    const vec3 above = TransformOf(*parent).LossyScale();
    // A wanted scale of 6 below a parent of 2 needs a local scale of 3.
    for (int axis = 0; axis < 3; ++axis)
      if (above[axis] != 0) localScale[axis] /= above[axis];
  }
  if (!Approximately(transform.LocalScale(), localScale)) transform.SetLocalScale(localScale);
}

LocalTransform GlobalTransform::ToLocal(const SceneObject* context) const {
  if (!context) return {position, scale, rotation};
  Transform& parent = TransformOf(*context);
  return {parent.PointToLocal(position), scale / parent.LossyScale(), glm::inverse(parent.Rotation()) * rotation};
}

bool operator==(const GlobalTransform& one, const GlobalTransform& other) { return samePlace(one, other); }

LocalTransform LocalTransform::Of(const SceneObject& object) {
  Transform& transform = TransformOf(object);
  return {transform.LocalPosition(), transform.LocalScale(), transform.LocalRotation()};
}

LocalTransform LocalTransform::Lerp(const LocalTransform& start, const LocalTransform& end, float t) {
  return placeBetween(start, end, t);
}

void LocalTransform::ApplyToTransform(const SceneObject& object) const {
  Transform& transform = TransformOf(object);
  transform.SetLocalPosition(position);
  transform.SetLocalRotation(rotation);
  transform.SetLocalScale(scale);
}

GlobalTransform LocalTransform::ToGlobal(const SceneObject* context) const {
  // Uses the parent's whole matrix. The other overload rebuilds one from position, scale and
  // rotation, which can't hold the skew of a rotated object below an unevenly scaled one.
  return context ? placeBelow(TransformOf(*context).ToWorld(), *this) : GlobalTransform{position, scale, rotation};
}

GlobalTransform LocalTransform::ToGlobal(const GlobalTransform& context) const {
  return placeBelow(matrixOfPlace(context), *this);
}

bool operator==(const LocalTransform& one, const LocalTransform& other) { return samePlace(one, other); }

vec3 ComponentBounds::CenterAsGlobalPosition() const { return TransformOf(*this).PointToWorld(Bounds().center); }

}  // namespace client::core
