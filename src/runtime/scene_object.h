#pragma once

#include <concepts>
#include <cstddef>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "runtime/component.h"
#include "runtime/ref.h"

namespace runtime {

// Whether a search looks at inactive objects.
enum class Inactive { Skip, Include };

// An object in the tree of a scene. What it is and does is the matter of its components.
//
// Nothing is freed within a frame: an object or component that was destroyed can be used safely by the code that is
// just running, only references and searches don't find it any more.
class SceneObject final : public Destroyable {
 public:
  ~SceneObject() override;

  const std::string& Name() const override { return name; }
  void SetName(std::string newName) { name = std::move(newName); }

  // Objects can be found by their tag: Scenes::WithTag().
  const std::string& Tag() const { return tag; }
  void SetTag(std::string newTag);

  // From 0 to 31. What it means is up to those who draw and pick.
  int Layer = 0;

  // Where it stands: kept here for the room that draws, which makes it when it first asks.
  struct Geometry {
    virtual ~Geometry() = default;
  };
  mutable std::unique_ptr<Geometry> Place;

  // Its own switch; and whether it and all above it are switched on.
  bool ActiveSelf() const { return activeSelf; }
  bool ActiveInHierarchy() const { return activeInHierarchy; }
  void SetActive(bool on);

  // The object above it, or none at the top of a scene.
  SceneObject* Parent() const { return parent && parent->parent ? parent : nullptr; }
  // Moves it to the end of the new parent's children; none is the top of its scene. It can't go below itself.
  void SetParent(SceneObject* newParent);
  bool IsBelow(const SceneObject& other) const;

  const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children; }
  // An active, empty object at the end of the children.
  SceneObject& CreateChild(std::string childName);

  // Its place among the children of its parent. Setting it past the end makes it the last.
  std::size_t SiblingIndex() const;
  void SetSiblingIndex(std::size_t index);

  // Adds a component; on an active object it awakes inside this call. Fill members before: an object that is created
  // with its components all at once is built inactive, then switched on.
  Component& Add(std::unique_ptr<Component> component);
  template <std::derived_from<Component> T, class... Args>
  T& Add(Args&&... args) {
    return static_cast<T&>(Add(std::make_unique<T>(std::forward<Args>(args)...)));
  }
  const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

  // The first component of type T on this object, in the order in which they were added, or none. T may be a base class
  // or an interface. All searches pass over what is destroyed.
  template <class T>
  T* Find() const;
  template <class T>
  std::vector<T*> FindAll() const;

  // On this object, or on the nearest one above it that has one.
  template <class T>
  T* FindAbove() const;

  // On this object or below it, depth first.
  template <class T>
  T* FindBelow(Inactive inactive = Inactive::Skip) const;
  template <class T>
  std::vector<T*> FindAllBelow(Inactive inactive = Inactive::Skip) const;

  // Destroys it with all that is below it. References read as none and routines have ended from now on. It leaves its
  // parent, and its components hear of it, at the end of the frame.
  void Destroy();
  // The same, all inside this call.
  void DestroyNow() { bury(); }

 private:
  friend class Component;
  friend class Scene;
  friend class Scenes;

  explicit SceneObject(std::string name) : name(std::move(name)) {}
  void bury() override;
  // It was destroyed and is only kept until the end of the frame.
  bool hasLeft() const { return Destroyed() && !parent; }
  // What holds the objects at the top of its scene; nobody else sees it.
  SceneObject& top();
  std::unique_ptr<SceneObject> leaveParent();
  // Brings it and all below it in line with its switch and its parent.
  void refresh();
  void collectChanged(std::vector<Component*>& changed);
  // Answers the components of all, in the order of their creation.
  std::vector<Component*> markAllDestroyed();
  void mark(std::vector<Component*>& marked);
  void tellChildrenChanged();

  std::string name;
  std::string tag;
  bool activeSelf = true;
  bool activeInHierarchy = false;
  SceneObject* parent = nullptr;
  std::vector<std::unique_ptr<SceneObject>> children;
  std::vector<std::unique_ptr<Component>> components;
};

template <class T>
T* SceneObject::Find() const {
  for (const auto& component : components)
    if (!component->Destroyed())
      if (T* found = dynamic_cast<T*>(component.get())) return found;
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::FindAll() const {
  std::vector<T*> found;
  for (const auto& component : components)
    if (!component->Destroyed())
      if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
  return found;
}

template <class T>
T* SceneObject::FindAbove() const {
  for (const SceneObject* object = this; object; object = object->parent)
    if (T* found = object->Find<T>()) return found;
  return nullptr;
}

template <class T>
T* SceneObject::FindBelow(Inactive inactive) const {
  if (inactive == Inactive::Skip && !activeInHierarchy) return nullptr;
  if (T* found = Find<T>()) return found;
  for (const auto& child : children)
    if (T* found = child->FindBelow<T>(inactive)) return found;
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::FindAllBelow(Inactive inactive) const {
  if (inactive == Inactive::Skip && !activeInHierarchy) return {};
  std::vector<T*> found = FindAll<T>();
  for (const auto& child : children) {
    std::vector<T*> below = child->FindAllBelow<T>(inactive);
    found.insert(found.end(), below.begin(), below.end());
  }
  return found;
}

}  // namespace runtime
