#pragma once

#include <string>
#include <string_view>

#include "client/core/core.h"
#include "platform/scene/template.h"
#include "runtime/scene_object.h"

// Making, placing and clearing scene objects. Searching is done by the objects themselves: Find(), FindAbove(),
// FindBelow(), FindChild(), and OrThrow() around them.

namespace client::core {

// The object's component of that class; it is added when there is none.
template <class T>
T& GetComponentForced(SceneObject& object) {
  T* found = object.Find<T>();
  return found ? *found : object.Add<T>();
}

// The active object of that path, as runtime/object_path.h reads them. What is missing of it is created, from the top.
SceneObject& FindOrCreateObject(std::string_view objectPath);
template <class T>
T& FindOrCreateComponentObject(std::string_view objectPath) {
  return GetComponentForced<T>(FindOrCreateObject(objectPath));
}

// Puts it where its parent stands, unturned and unscaled.
void ToIdentityTransform(const SceneObject& object);

// Whether an object with a rectangle takes over the size delta of its parent's.
enum class MatchSize { No, Yes };

void ParentToAndZero(SceneObject& object, SceneObject* parent, MatchSize size = MatchSize::No);
// The copy stands there before its components awake.
SceneObject& InstantiateAndZero(const Template& prototype, SceneObject* parent, MatchSize size = MatchSize::No);

// Its way from the top, for developers: ".Page.Stage.Title".
std::string ToPath(const SceneObject& object);

void SetLayerRecursively(SceneObject& object, int layer);

// They stay among the children, as destroyed, until the end of the frame.
void DestroyAllChildren(const SceneObject& parent);

}  // namespace client::core
