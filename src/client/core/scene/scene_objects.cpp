#include "client/core/scene/scene_objects.h"

#include "client/core/scene/placement.h"
#include "platform/scene/rect_transform.h"

namespace client::core {
namespace {

void zeroBelow(const SceneObject& object, const SceneObject* parent, MatchSize size) {
  ToIdentityTransform(object);
  if (size == MatchSize::Yes && parent && TransformOf(object).Rectangle() && TransformOf(*parent).Rectangle())
    RectOf(object).SetSizeDelta(RectOf(*parent).SizeDelta());
}

}  // namespace

void ToIdentityTransform(const SceneObject& object) { LocalTransform().ApplyToTransform(object); }

void ParentToAndZero(SceneObject& object, SceneObject* parent, MatchSize size) {
  object.SetParent(parent);
  zeroBelow(object, parent, size);
}

SceneObject& InstantiateAndZero(const Template& prototype, SceneObject* parent, MatchSize size) {
  return prototype.Instantiate(parent, [&](SceneObject& copy) { zeroBelow(copy, parent, size); });
}

std::string ToPath(const SceneObject& object) {
  const SceneObject* parent = object.Parent();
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
