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
  // Adds an active, empty object at the end of Objects(), and returns it.
  SceneObject& Create(std::string name) { return root->CreateChild(std::move(name)); }

 private:
  friend class Scenes;
  explicit Scene(std::string name);

  std::unique_ptr<SceneObject> root;
};

enum class LoadMode { Single, Additive };

// All scenes that are loaded. At first there is one, without a name.
class Scenes {
 public:
  // Returns the scenes of the main loop.
  static Scenes& Main();

  Scenes();
  ~Scenes();

  // Loads a scene. First, `build` creates its objects, which are still inactive. With LoadMode::Single, all other
  // scenes are then destroyed, and the new scene becomes the active one. Finally, the objects of the new scene are
  // activated together. If `build` throws, nothing has changed.
  Scene& Load(std::string name, LoadMode mode, const std::function<void(Scene&)>& build);
  // Destroys the scene and all in it. The last one can't be unloaded.
  void Unload(Scene& scene);

  const std::vector<std::unique_ptr<Scene>>& Loaded() const { return loaded; }
  // The scene to which new objects should be added.
  Scene& Active() const { return *active; }
  void SetActive(Scene& scene) { active = &scene; }

  // Moves an object, with all below it, out of its scene, so that it survives when scenes are unloaded.
  void Persist(SceneObject& object);
  const std::vector<std::unique_ptr<SceneObject>>& Persistent() const { return persistent->Children(); }

  // Raised after every load, when the active objects of the scene are awake and none has started.
  Event<Scene&, LoadMode> OnLoaded;
  // Raised with the name of a scene that was unloaded, by Unload() or by a Load() with LoadMode::Single.
  Event<const std::string&> OnUnloaded;

  // The active objects with this tag, in the order of their creation.
  std::vector<SceneObject*> WithTag(std::string_view tag) const;

  // How many scenes this process has loaded.
  static std::int64_t LoadCount() { return loadCount; }

  // FindAll() returns the components of type T on all active objects, in the order in which they were added. Find()
  // returns the first of them, or nullptr. T may be a base class or an interface.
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
  // Objects, components and scenes that were removed. Code that is still running may use them, so they are freed at the
  // end of the frame.
  std::vector<std::shared_ptr<void>> graveyard;
  // True if the lists of components above still contain some that were destroyed or need no updates.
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
