#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "runtime/event.h"
#include "runtime/scene_object.h"

namespace runtime {

// A tree of objects that come and go together.
class Scene {
 public:
  const std::string& Name() const { return root->Name(); }

  // The objects at the top, in order.
  const std::vector<std::unique_ptr<SceneObject>>& Objects() const { return root->Children(); }
  // An active, empty object at the end of the top.
  SceneObject& Create(std::string name) { return root->CreateChild(std::move(name)); }

 private:
  friend class Scenes;
  explicit Scene(std::string name);

  std::unique_ptr<SceneObject> root;
};

enum class LoadMode { Single, Additive };

// All scenes of the loop. At first there is one, without a name.
class Scenes {
 public:
  // Those of the main loop.
  static Scenes& Main();

  Scenes();
  ~Scenes();

  // Loads a scene: `build` creates its objects, which stay inactive meanwhile; then all of them awake. A single load
  // destroys all other scenes just before that, and makes the new scene the active one. If `build` throws, nothing has
  // changed.
  Scene& Load(std::string name, LoadMode mode, const std::function<void(Scene&)>& build);
  // Destroys the scene and all in it. The last one can't be unloaded.
  void Unload(Scene& scene);

  const std::vector<std::unique_ptr<Scene>>& Loaded() const { return loaded; }
  // The scene in which new things belong.
  Scene& Active() const { return *active; }
  void SetActive(Scene& scene) { active = &scene; }

  // Moves an object, with all below it, out of its scene: it outlives every load.
  void Persist(SceneObject& object);
  const std::vector<std::unique_ptr<SceneObject>>& Persistent() const { return persistent->Children(); }

  // After every load, when all of its objects are awake and none has started.
  Event<Scene&, LoadMode> OnLoaded;
  // After a scene was unloaded, by itself or by a single load.
  Event<const std::string&> OnUnloaded;

  // The active objects with this tag, in the order of their creation.
  std::vector<SceneObject*> WithTag(std::string_view tag) const;

  // How many scenes this process has loaded.
  static std::int64_t LoadCount() { return loadCount; }

  // The components of type T (a base class or an interface counts) on active objects in all scenes, in the order in
  // which they were added.
  template <class T>
  std::vector<T*> FindAll() const;
  template <class T>
  T* Find() const;

 private:
  friend class Component;
  friend class Loop;
  friend class SceneObject;

  void update();
  void lateUpdate();
  void pass(const std::vector<Component*>& list, void (Component::*hook)());
  void start();
  void buryDestroyed();
  void enlist(Component& component);
  void strike(Component& component);
  void unload(std::unique_ptr<Scene> scene);
  void drop(std::unique_ptr<Scene> scene);
  void clear();
  bool wantsFrames() const;

  static inline std::int64_t loadCount = 0;

  std::vector<std::unique_ptr<Scene>> loaded;
  Scene* active = nullptr;
  std::unique_ptr<SceneObject> persistent;
  std::unordered_map<std::string, std::vector<SceneObject*>> tagged;

  std::vector<Component*> components;
  std::vector<Component*> updating;
  std::vector<Component*> updatingLate;
  std::vector<Component*> starting;

  std::vector<Destroyable*> destroyed;
  // What has left the tree. Code that is just running may still use it, so it is freed at the end of the frame.
  std::vector<std::shared_ptr<void>> graveyard;
  // The lists of components hold some that are gone, or have no updates.
  bool stale = false;
};

template <class T>
std::vector<T*> Scenes::FindAll() const {
  std::vector<T*> found;
  for (Component* component : components)
    if (!component->Destroyed() && component->Object().ActiveInHierarchy())
      if (T* match = dynamic_cast<T*>(component)) found.push_back(match);
  return found;
}

template <class T>
T* Scenes::Find() const {
  for (Component* component : components)
    if (!component->Destroyed() && component->Object().ActiveInHierarchy())
      if (T* found = dynamic_cast<T*>(component)) return found;
  return nullptr;
}

}  // namespace runtime
