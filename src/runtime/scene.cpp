#include "runtime/scene.h"

#include <algorithm>
#include <stdexcept>

#include "runtime/loop.h"

namespace runtime {

Scene::Scene(std::string name) : root(new SceneObject(std::move(name))) {}

Scenes& Scenes::Main() { return Loop::Main().AllScenes(); }

Scenes::Scenes() : persistent(new SceneObject("Persistent")) {
  persistent->SetActive(true);
  active = loaded.emplace_back(new Scene("")).get();
  active->root->SetActive(true);
}

Scenes::~Scenes() = default;

Scene& Scenes::Load(std::string name, LoadMode mode, const std::function<void(Scene&)>& build) {
  // The root of a new scene is inactive, so its objects don't awake before all of them are complete.
  std::unique_ptr<Scene> scene(new Scene(std::move(name)));
  Scene& added = *scene;
  try {
    build(added);
  } catch (...) {
    drop(std::move(scene));
    throw;
  }

  std::vector<std::unique_ptr<Scene>> replaced;
  if (mode == LoadMode::Single) {
    replaced.swap(loaded);
    active = &added;
  }
  loaded.push_back(std::move(scene));
  ++loadCount;
  for (auto& old : replaced) unload(std::move(old));
  added.root->SetActive(true);
  OnLoaded.Raise(added, mode);
  return added;
}

void Scenes::Unload(Scene& scene) {
  const auto place = std::ranges::find(loaded, &scene, &std::unique_ptr<Scene>::get);
  if (place == loaded.end()) return;
  if (loaded.size() == 1) throw std::invalid_argument("The last scene can't be unloaded: " + scene.Name());
  std::unique_ptr<Scene> unloaded = std::move(*place);
  loaded.erase(place);
  if (active == &scene) active = loaded.front().get();
  unload(std::move(unloaded));
}

void Scenes::unload(std::unique_ptr<Scene> scene) {
  const std::string name = scene->Name();
  drop(std::move(scene));
  OnUnloaded.Raise(name);
}

void Scenes::drop(std::unique_ptr<Scene> scene) {
  scene->root->DestroyNow();
  graveyard.push_back(std::move(scene));
}

void Scenes::Persist(SceneObject& object) { object.SetParent(persistent.get()); }

std::vector<SceneObject*> Scenes::WithTag(std::string_view tag) const {
  std::vector<SceneObject*> found;
  if (const auto entry = tagged.find(std::string(tag)); entry != tagged.end())
    std::ranges::copy_if(entry->second, std::back_inserter(found),
                         [](const SceneObject* object) { return object->ActiveInHierarchy() && !object->Destroyed(); });
  return found;
}

void Scenes::enlist(Component& component) {
  components.push_back(&component);
  updating.push_back(&component);
  updatingLate.push_back(&component);
}

void Scenes::strike(Component& component) {
  for (auto* list : {&components, &updating, &updatingLate, &starting}) std::erase(*list, &component);
}

void Scenes::start() {
  std::ranges::sort(starting, {}, &Component::InstanceId);
  // An onStart() may create or enable more components. They start in this pass, too.
  for (std::size_t next = 0; next < starting.size(); ++next) {
    Component& component = *starting[next];
    if (!component.live || component.started || component.Destroyed()) continue;
    component.started = true;
    component.call(&Component::onStart);
  }
  starting.clear();
}

void Scenes::update() { pass(updating, &Component::onUpdate); }
void Scenes::lateUpdate() { pass(updatingLate, &Component::onLateUpdate); }

void Scenes::pass(const std::vector<Component*>& list, void (Component::*hook)()) {
  start();
  // The list may grow during the loop, but the new components aren't updated yet, because they haven't started.
  for (std::size_t next = 0; next < list.size(); ++next) {
    Component& component = *list[next];
    if (component.live && component.started && !component.Destroyed()) component.call(hook);
  }
}

void Scenes::buryDestroyed() {
  // The components' onDisable() and onDestroy() may destroy more objects, so the list may grow during the loop.
  for (std::size_t next = 0; next < destroyed.size(); ++next) destroyed[next]->bury();
  destroyed.clear();
  if (stale) {
    std::erase_if(components, [](const Component* component) { return component->gone; });
    std::erase_if(starting, [](const Component* component) { return component->gone; });
    std::erase_if(updating, [](const Component* component) { return component->gone || !component->updates; });
    std::erase_if(updatingLate, [](const Component* component) { return component->gone || !component->updatesLate; });
    stale = false;
  }
  std::exchange(graveyard, {}).clear();
}

void Scenes::clear() {
  for (const auto& scene : loaded) scene->root->DestroyNow();
  persistent->DestroyNow();
  buryDestroyed();
  // The scenes can't be left to the destructor. onDestroy() may have created new objects, and these still use
  // Scenes::Main() when they are destroyed.
  loaded.clear();
  persistent.reset();
}

bool Scenes::wantsFrames() const {
  const auto live = [](const Component* component) { return component->live; };
  return !starting.empty() || !destroyed.empty() || std::ranges::any_of(updating, live) ||
         std::ranges::any_of(updatingLate, live);
}

}  // namespace runtime
