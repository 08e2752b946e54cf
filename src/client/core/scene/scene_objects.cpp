/*
 * Finds or creates scene objects along a path, and places, names and destroys them. Both functions
 * that put an object below a parent end in zeroBelow(), which resets the local transform and can
 * copy the parent's size delta. Paths, layers and names are handled by walking the tree of
 * objects.
 */
#include "client/core/scene/scene_objects.h"

#include "client/core/scene/placement.h"
#include "foundation/util/text.h"
#include "platform/scene/rect_transform.h"
#include "runtime/object_path.h"
#include "runtime/scene.h"

namespace client::core {
namespace {

void zeroBelow(const SceneObject& object, const SceneObject* parent, MatchSize size) {
  ToIdentityTransform(object);
  // Without a parent, or when either object lacks a RectTransform, the size stays as it is.
  if (size == MatchSize::Yes && parent && TransformOf(object).Rectangle() && TransformOf(*parent).Rectangle())
    RectOf(object).SetSizeDelta(RectOf(*parent).SizeDelta());
}

}  // namespace

SceneObject& FindOrCreateObject(std::string_view objectPath) {
  if (SceneObject* found = FindObject(objectPath)) return *found;
  if (objectPath.starts_with('/')) objectPath.remove_prefix(1);
  SceneObject* object = nullptr;
  for (const std::string_view part : Split(objectPath, '/')) {
    const std::string name(part);
    SceneObject* const next = object ? FindChild(*object, name) : FindObject("/" + name);
    // While `object` is null, the search and the creation happen at the top of the scene. If only
    // A exists, "/A/B" finds A in the first round and creates B below it in the second.
    object = next ? next : object ? &object->CreateChild(name) : &Scenes::Main().Active().Create(name);
  }
  return *object;
}

void ToIdentityTransform(const SceneObject& object) { LocalTransform().ApplyToTransform(object); }

void ParentToAndZero(SceneObject& object, SceneObject* parent, MatchSize size) {
  // The parent is set first, so that the identity transform then applies relative to the new
  // parent.
  object.SetParent(parent);
  zeroBelow(object, parent, size);
}

SceneObject& InstantiateAndZero(const Template& prototype, SceneObject* parent, MatchSize size) {
  return prototype.Instantiate(parent, [&](SceneObject& copy) { zeroBelow(copy, parent, size); });
}

std::string ToPath(const SceneObject& object) {
  const SceneObject* parent = object.Parent();
  // The names are joined with dots, so FindOrCreateObject(), which splits at "/", would take the
  // result for a single name.
  return (parent ? ToPath(*parent) : "") + "." + object.Name();
}

void SetLayerRecursively(SceneObject& object, int layer) {
  object.Layer = layer;
  for (const auto& child : object.Children()) SetLayerRecursively(*child, layer);
}

void DestroyAllChildren(const SceneObject& parent) {
  for (const auto& child : parent.Children()) child->Destroy();
}

}  // namespace client::core
