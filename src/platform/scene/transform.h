#pragma once

#include <cstdint>
#include <memory>

#include "platform/geometry.h"
#include "runtime/scene_object.h"

namespace platform {

class RectTransform;

// Where a scene object stands, relative to its parent and in the world. Every object has one, which lives as long as
// the object does. After a change, world values are computed again when somebody asks for them.
class Transform final : public SceneObject::Geometry {
 public:
  explicit Transform(const SceneObject& object);
  ~Transform() override;

  vec3 LocalPosition();
  const quat& LocalRotation() const { return localRotation; }
  const vec3& LocalScale() const { return localScale; }
  void SetLocalPosition(vec3 position);
  void SetLocalRotation(const quat& rotation);
  void SetLocalScale(vec3 scale);

  vec3 Position() { return vec3(ToWorld()[3]); }
  quat Rotation();
  // Returns the object's own scale, multiplied by the scales of all its ancestors.
  vec3 LossyScale();
  void SetPosition(vec3 position);
  void SetRotation(const quat& rotation);

  vec3 Right() { return Rotation() * vec3(1, 0, 0); }
  vec3 Up() { return Rotation() * vec3(0, 1, 0); }
  vec3 Forward() { return Rotation() * vec3(0, 0, 1); }

  // Turns the object about its own axes.
  void Rotate(vec3 degrees) { SetLocalRotation(localRotation * Euler(degrees)); }

  const mat4& ToWorld();
  mat4 ToLocal();
  vec3 PointToWorld(vec3 point) { return vec3(ToWorld() * vec4(point, 1)); }
  vec3 PointToLocal(vec3 point) { return vec3(ToLocal() * vec4(point, 1)); }

  // Returns the object's rectangle, or nullptr if it takes no part in layout. See RectOf().
  RectTransform* Rectangle() const { return rect.get(); }

  // Returns a number that rises whenever the object's place in the world or its rectangle has changed. A caller that
  // caches a value computed from them can compare this number to find out whether the value is outdated.
  std::int64_t Version();

 private:
  friend class RectTransform;
  friend RectTransform& RectOf(const SceneObject& object);

  void changed() { stale = true; }
  void update();
  Transform* parent() const;

  const SceneObject& object;
  vec3 localPosition{0};
  quat localRotation = NoRotation;
  vec3 localScale{1};
  std::unique_ptr<RectTransform> rect;

  // What follows is computed from the above.
  mat4 toWorld{1};
  std::int64_t seenParentVersion = 0;
  std::int64_t version = 0;
  bool stale = true;
};

Transform& TransformOf(const SceneObject& object);
inline Transform& TransformOf(const Component& component) { return TransformOf(component.Object()); }

// Moves an object to another parent, where it keeps its place in the world. (SceneObject::SetParent keeps the values
// relative to the parent.)
void SetParentInPlace(SceneObject& object, SceneObject* parent);

}  // namespace platform
