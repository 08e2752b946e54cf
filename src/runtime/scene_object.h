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

// An object in the tree of a scene. Its components decide what it is and does.
//
// Nothing is freed within a frame, so the code that is running can still use an object or component safely after it was
// destroyed. But references to it read as nullptr, and searches don't find it any more.
class SceneObject final : public Destroyable {
 public:
  ~SceneObject() override;

  const std::string& Name() const override { return name; }
  void SetName(std::string newName) { name = std::move(newName); }

  // Objects can be found by their tag: Scenes::WithTag().
  const std::string& Tag() const { return tag; }
  void SetTag(std::string newTag);

  // From 0 to 31. The code that draws objects, or picks them with the mouse, decides what it means.
  int Layer = 0;

  // The object's position, rotation and scale. The platform layer derives a class from Geometry, and creates `Place`
  // when it first needs it.
  struct Geometry {
    virtual ~Geometry() = default;
  };
  mutable std::unique_ptr<Geometry> Place;

  // ActiveSelf() is the object's own switch. ActiveInHierarchy() is true if the object and all those above it are
  // switched on.
  bool ActiveSelf() const { return activeSelf; }
  bool ActiveInHierarchy() const { return activeInHierarchy; }
  void SetActive(bool on);

  // Returns the object above this one, or nullptr at the top of a scene.
  SceneObject* Parent() const { return parent && parent->parent ? parent : nullptr; }
  // Moves the object to the end of the new parent's children; nullptr stands for the top of its scene. Does nothing if
  // the parent stays the same. An object can't be moved below itself.
  void SetParent(SceneObject* newParent);
  bool IsBelow(const SceneObject& other) const;

  const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children; }
  // Adds an active, empty object at the end of the children, and returns it.
  SceneObject& CreateChild(std::string childName);

  // Its place among the children of its parent. Setting it past the end makes it the last.
  std::size_t SiblingIndex() const;
  void SetSiblingIndex(std::size_t index);

  // Adds a component. On an active object, it awakes inside this call, so set its members before. An object whose
  // components need each other is built while it is inactive, then switched on.
  Component& Add(std::unique_ptr<Component> component);
  template <std::derived_from<Component> T, class... Args>
  T& Add(Args&&... args) {
    return static_cast<T&>(Add(std::make_unique<T>(std::forward<Args>(args)...)));
  }
  const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

  // Find() returns the first component of type T on this object, in the order in which they were added, or nullptr.
  // FindAll() returns all of them. T may be a base class or an interface. No search finds destroyed components.
  template <class T>
  T* Find() const;
  template <class T>
  std::vector<T*> FindAll() const;

  // Like Find(), but if this object has no such component, searches the objects above it, the nearest first.
  template <class T>
  T* FindAbove() const;

  // Like Find() and FindAll(), but these also search the objects below this one, depth first.
  template <class T>
  T* FindBelow(Inactive inactive = Inactive::Skip) const;
  template <class T>
  std::vector<T*> FindAllBelow(Inactive inactive = Inactive::Skip) const;

  // Destroys the object with all that is below it. From now on, references to them read as nullptr, and their routines
  // have ended. At the end of the frame, onDestroy() is called for their components, and the object leaves its parent.
  void Destroy();
  // Like Destroy(), but does all of this inside the call.
  void DestroyNow() { bury(); }

 private:
  friend class Component;
  friend class Scene;
  friend class Scenes;

  explicit SceneObject(std::string name) : name(std::move(name)) {}
  void bury() override;
  // Returns whether the object was destroyed and removed from its scene, and is only kept until the end of the frame.
  bool hasLeft() const { return Destroyed() && !parent; }
  // Returns the hidden object whose children are the objects at the top of the scene.
  SceneObject& top();
  std::unique_ptr<SceneObject> leaveParent();
  // Updates whether this object and all below it are active, and awakes, enables or disables their components.
  void refresh();
  void collectChanged(std::vector<Component*>& changed);
  // Marks this object, all below it and their components as destroyed, and ends their routines. Returns the components
  // in the order of their creation.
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
