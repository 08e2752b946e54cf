/*
 * Keeps a tree of objects consistent while they are switched, moved and destroyed. An object owns
 * its children and components, and caches whether it and all above it are switched on; refresh()
 * updates that cache downwards, then tells the affected components. Destroy() only marks the
 * subtree and queues it, while bury() ends the components and moves the object into the graveyard
 * of Scenes::Main(). Tags are kept in lists there, too.
 */
#include "runtime/scene_object.h"

#include <algorithm>
#include <stdexcept>

#include "runtime/scene.h"

namespace runtime {

SceneObject::~SceneObject() { SetTag(""); }

void SceneObject::SetTag(std::string newTag) {
  if (newTag == tag) return;
  auto& tagged = Scenes::Main().tagged;
  if (!tag.empty()) std::erase(tagged[tag], this);
  tag = std::move(newTag);
  if (tag.empty()) return;
  std::vector<SceneObject*>& others = tagged[tag];
  // Keeps the list sorted by InstanceId, however late a tag is set: with 3 and 8 in it, 5 goes
  // between them.
  others.insert(std::ranges::upper_bound(others, InstanceId(), {}, &SceneObject::InstanceId), this);
}

void SceneObject::SetActive(bool on) {
  if (hasLeft()) return;
  activeSelf = on;
  refresh();
}

void SceneObject::refresh() {
  // The whole subtree has its new state before the first component hears of it, so a hook that
  // changes the tree can't disturb the walk.
  std::vector<Component*> changed;
  collectChanged(changed);
  std::ranges::sort(changed, {}, &Component::InstanceId);
  for (Component* component : changed) component->refresh();
}

void SceneObject::collectChanged(std::vector<Component*>& changed) {
  const bool active = activeSelf && (!parent || parent->activeInHierarchy);
  // Objects below depend on those above only through this flag, so if it stays the same, the walk
  // can end here.
  if (active == activeInHierarchy) return;
  activeInHierarchy = active;
  for (const auto& component : components) changed.push_back(component.get());
  for (const auto& child : children) child->collectChanged(changed);
}

bool SceneObject::IsBelow(const SceneObject& other) const {
  for (const SceneObject* above = parent; above; above = above->parent)
    if (above == &other) return true;
  return false;
}

SceneObject& SceneObject::top() { return parent ? parent->top() : *this; }

void SceneObject::SetParent(SceneObject* newParent) {
  if (Destroyed()) return;
  if (!newParent) newParent = &top();
  if (newParent == parent) return;
  if (newParent == this || newParent->IsBelow(*this)) throw std::invalid_argument(name + " can't go below itself");

  // leaveParent() clears `parent`, but the old one must still be told below.
  SceneObject& oldParent = *parent;
  newParent->children.push_back(leaveParent());
  parent = newParent;
  refresh();

  for (Component* moved : FindAllBelow<Component>(Inactive::Include)) moved->tell(&Component::onParentChanged);
  oldParent.tellChildrenChanged();
  newParent->tellChildrenChanged();
}

std::unique_ptr<SceneObject> SceneObject::leaveParent() {
  auto& siblings = parent->children;
  const auto place = siblings.begin() + static_cast<std::ptrdiff_t>(SiblingIndex());
  // Takes ownership first, because erasing a slot that still owns the object would free it.
  std::unique_ptr<SceneObject> self = std::move(*place);
  siblings.erase(place);
  parent = nullptr;
  return self;
}

SceneObject& SceneObject::CreateChild(std::string childName) {
  SceneObject& child = *children.emplace_back(new SceneObject(std::move(childName)));
  child.parent = this;
  child.activeInHierarchy = activeInHierarchy;
  tellChildrenChanged();
  return child;
}

std::size_t SceneObject::SiblingIndex() const {
  if (!parent) return 0;
  const auto& siblings = parent->children;
  return std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get) - siblings.begin();
}

void SceneObject::SetSiblingIndex(std::size_t index) {
  if (!parent) return;
  auto& siblings = parent->children;
  const auto from = siblings.begin() + static_cast<std::ptrdiff_t>(SiblingIndex());
  const auto to = siblings.begin() + static_cast<std::ptrdiff_t>(std::min(index, siblings.size() - 1));
  if (from == to) return;
  // The siblings in between shift by one and keep their order: in A B C D, moving B to 3 gives A C
  // D B, and moving D to 1 gives A D B C.
  if (from < to)
    std::rotate(from, from + 1, to + 1);
  else
    std::rotate(to, from, from + 1);
  parent->tellChildrenChanged();
}

Component& SceneObject::Add(std::unique_ptr<Component> component) {
  Component& added = *components.emplace_back(std::move(component));
  added.object = this;
  // Needs `object` to be set, as searches through the enlisted components ask each for its object.
  Scenes::Main().enlist(added);
  added.refresh();
  return added;
}

void SceneObject::Destroy() {
  if (Destroyed()) return;
  markAllDestroyed();
  Scenes::Main().destroyed.push_back(this);
}

std::vector<Component*> SceneObject::markAllDestroyed() {
  std::vector<Component*> marked;
  mark(marked);
  std::ranges::sort(marked, {}, &Component::InstanceId);
  for (Component* component : marked) component->StopRoutines();
  return marked;
}

void SceneObject::mark(std::vector<Component*>& marked) {
  markDestroyed();
  for (const auto& component : components) {
    component->markDestroyed();
    marked.push_back(component.get());
  }
  for (const auto& child : children) child->mark(marked);
}

void SceneObject::bury() {
  // Marks again even after Destroy(), to include what was added below since then.
  const std::vector<Component*> ending = markAllDestroyed();
  activeSelf = false;
  // Runs before end(), so that components are switched off before they end.
  refresh();
  for (Component* component : ending) component->end();

  if (!parent) return;
  SceneObject& oldParent = *parent;
  Scenes::Main().graveyard.push_back(leaveParent());
  oldParent.tellChildrenChanged();
}

void SceneObject::tellChildrenChanged() {
  // Works on a copy, since a hook may add components and so invalidate iterators into the list.
  std::vector<Component*> own;
  for (const auto& component : components) own.push_back(component.get());
  for (Component* component : own) component->tell(&Component::onChildrenChanged);
}

}  // namespace runtime
