/*
 * Finds objects by walking the tree along a path of names. follow() matches the path from exactly
 * the given siblings downwards, and search() repeats this at every deeper level.
 */
#include "runtime/object_path.h"

#include "runtime/scene.h"

namespace runtime {
namespace {

using Objects = std::vector<std::unique_ptr<SceneObject>>;

bool counts(const SceneObject& object, Inactive inactive) {
  return !object.Destroyed() && (inactive == Inactive::Include || object.ActiveInHierarchy());
}

// Several objects may have the same name. If the rest of the path isn't found below one of them, the next one is tried.
SceneObject* follow(const Objects& objects, std::string_view path, Inactive inactive) {
  const std::size_t slash = path.find('/');
  for (const auto& object : objects) {
    // For "Panel/Title", this compares "Panel", and the recursion gets "Title". Without a slash,
    // substr(0, npos) is the whole path.
    if (!counts(*object, inactive) || object->Name() != path.substr(0, slash)) continue;
    if (slash == path.npos) return object.get();
    if (SceneObject* found = follow(object->Children(), path.substr(slash + 1), inactive)) return found;
  }
  return nullptr;
}

SceneObject* search(const Objects& objects, std::string_view path) {
  if (path.starts_with('/')) return follow(objects, path.substr(1), Inactive::Skip);
  // This level is tried before any deeper one, so "Title" here wins over a "Title" inside an
  // earlier sibling.
  if (SceneObject* found = follow(objects, path, Inactive::Skip)) return found;
  for (const auto& object : objects)
    if (SceneObject* found = counts(*object, Inactive::Skip) ? search(object->Children(), path) : nullptr) return found;
  return nullptr;
}

}  // namespace

SceneObject* FindChild(const SceneObject& parent, std::string_view path) {
  return follow(parent.Children(), path, Inactive::Include);
}

SceneObject* FindObject(std::string_view path) {
  for (const auto& scene : Scenes::Main().Loaded())
    if (SceneObject* found = search(scene->Objects(), path)) return found;
  // Persistent objects come last, so a match in a loaded scene hides them.
  return search(Scenes::Main().Persistent(), path);
}

}  // namespace runtime
