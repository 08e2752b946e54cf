#pragma once

#include <array>

#include "client/core/core.h"
#include "client/core/scene/gizmos.h"
#include "platform/geometry.h"
#include "runtime/component.h"

// Places as values: to compute where something goes, and touch its transform only at the end.

namespace client::core {

// Whether two differ by less than a millionth of the larger one, in each component. Next to zero that is hardly
// anything: NearlyEqual() has a fixed tolerance.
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
  // `t` is held within 0 and 1.
  static GlobalTransform Lerp(const GlobalTransform& start, const GlobalTransform& end, float t);

  // Writes only what differs.
  void ApplyToTransform(const SceneObject& object) const;

  vec3 TransformPoint(vec3 local) const { return rotation * (local * scale) + position; }
  vec3 InverseTransformPoint(vec3 global) const { return glm::inverse(rotation) * (global - position) / scale; }
  // The same place for a child of `context`; none is the world.
  LocalTransform ToLocal(const SceneObject* context) const;

  // Equal but for what computing brings along.
  friend bool operator==(const GlobalTransform& one, const GlobalTransform& other);
};

// A place relative to a parent. `LocalTransform{}` is the parent's own.
struct LocalTransform {
  vec3 position{0};
  vec3 scale{1};
  quat rotation = NoRotation;

  static LocalTransform Of(const SceneObject& object);
  static LocalTransform Lerp(const LocalTransform& start, const LocalTransform& end, float t);

  void ApplyToTransform(const SceneObject& object) const;

  // Where a child of `context` with this place stands; none is the world. The scale comes without signs.
  GlobalTransform ToGlobal(const SceneObject* context) const;
  GlobalTransform ToGlobal(const GlobalTransform& context) const;

  friend bool operator==(const LocalTransform& one, const LocalTransform& other);
};

// Tells how far its object reaches, for those who place something beside it or steer towards it.
class ComponentBounds : public Component, public IDrawGizmos {
 public:
  Color gizmoColor{1, 0, 1};

  // In the space of its object.
  virtual platform::Bounds Bounds() const = 0;

  vec3 CenterAsGlobalPosition() const;
  void DrawGizmos(GizmosUtil& gizmos) const override { gizmos.DrawWireCube(Object(), Bounds(), gizmoColor); }
};

}  // namespace client::core
