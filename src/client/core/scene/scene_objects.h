#pragma once

#include <string>
#include <string_view>

#include "client/core/core.h"
#include "platform/scene/template.h"
#include "runtime/scene_object.h"

// Functions that create, place and destroy scene objects. To search for a component, call Find(), FindAbove() or
// FindBelow() of a SceneObject. If the component must exist, write OrThrow(object.Find<T>()), which throws if it is
// missing.

namespace client::core {

// The object's component of that class; it is added when there is none.
template <class T>
T& GetComponentForced(SceneObject& object) {
  T* found = object.Find<T>();
  return found ? *found : object.Add<T>();
}

// Returns the active object with this path. For the format of paths, see runtime/object_path.h. If there is no such
// object, creates it, and also those of its parents that are missing. For this, the path always begins at the top of
// the scene, even without a "/".
SceneObject& FindOrCreateObject(std::string_view objectPath);
template <class T>
T& FindOrCreateComponentObject(std::string_view objectPath) {
  return GetComponentForced<T>(FindOrCreateObject(objectPath));
}

// Moves the object to the origin of its parent, without a rotation or scale of its own.
void ToIdentityTransform(const SceneObject& object);

// Whether an object with a RectTransform also gets the size delta of its parent.
enum class MatchSize { No, Yes };

void ParentToAndZero(SceneObject& object, SceneObject* parent, MatchSize size = MatchSize::No);
// Creates an object at the parent's origin. It is in place before its components awake.
SceneObject& InstantiateAndZero(const Template& prototype, SceneObject* parent, MatchSize size = MatchSize::No);

// Returns the names of all objects from the top down to this one, for developers: ".Page.Stage.Title".
std::string ToPath(const SceneObject& object);

void SetLayerRecursively(SceneObject& object, int layer);

// The destroyed objects remain among the parent's children until the end of the frame.
void DestroyAllChildren(const SceneObject& parent);

}  // namespace client::core
