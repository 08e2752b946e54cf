#pragma once

#include <array>

#include "client/core/core.h"
#include "client/core/scene/gizmos.h"
#include "platform/geometry.h"
#include "runtime/component.h"

// GlobalTransform and LocalTransform consist of a position, a scale and a rotation. Use them to calculate where an
// object should go, before you change the transform of the object itself.

namespace client::core {

// Returns whether two values differ by less than a millionth of the larger one, in each component. Near zero, this
// allows hardly any difference; NearlyEqual() has a fixed tolerance.
bool Approximately(float one, float other);
bool Approximately(vec2 one, vec2 other);
bool Approximately(vec3 one, vec3 other);
bool Approximately(const quat& one, const quat& other);

std::array<vec3, 8> CornersOf(const Bounds& box);

struct LocalTransform;

// A place in the world.
struct GlobalTransform {
  vec3 position{0};
  vec3 scale{1};
  quat rotation = NoRotation;

  static GlobalTransform Of(const SceneObject& object);
  // `t` is clamped between 0 and 1.
  static GlobalTransform Lerp(const GlobalTransform& start, const GlobalTransform& end, float t);

  // Moves the object to this place. Writes only what differs.
  void ApplyToTransform(const SceneObject& object) const;

  vec3 TransformPoint(vec3 local) const { return rotation * (local * scale) + position; }
  vec3 InverseTransformPoint(vec3 global) const { return glm::inverse(rotation) * (global - position) / scale; }
  // Returns the same place, relative to `context`. If `context` is null, it is relative to the world.
  LocalTransform ToLocal(const SceneObject* context) const;

  // Ignores small differences, such as rounding errors.
  friend bool operator==(const GlobalTransform& one, const GlobalTransform& other);
};

// A place relative to a parent. `LocalTransform{}` is the place of the parent itself.
struct LocalTransform {
  vec3 position{0};
  vec3 scale{1};
  quat rotation = NoRotation;

  static LocalTransform Of(const SceneObject& object);
  static LocalTransform Lerp(const LocalTransform& start, const LocalTransform& end, float t);

  void ApplyToTransform(const SceneObject& object) const;

  // Converts this place, which is relative to `context`, to a place in the world. The returned scale is never negative.
  // If `context` is null, the place is returned unchanged.
  GlobalTransform ToGlobal(const SceneObject* context) const;
  GlobalTransform ToGlobal(const GlobalTransform& context) const;

  friend bool operator==(const LocalTransform& one, const LocalTransform& other);
};

// Knows the bounds of its object, for code that places something next to it or moves something towards it.
class ComponentBounds : public Component, public IDrawGizmos {
 public:
  Color gizmoColor{1, 0, 1};

  // In the space of its object.
  virtual platform::Bounds Bounds() const = 0;

  vec3 CenterAsGlobalPosition() const;
  void DrawGizmos(GizmosUtil& gizmos) const override { gizmos.DrawWireCube(Object(), Bounds(), gizmoColor); }
};

}  // namespace client::core
