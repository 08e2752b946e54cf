/*
 * Lends out copies of templates, takes them back, and passes spawning and despawning on to the
 * items that belong to a copy. Two relations are kept apart: `owner` and `nested` link items
 * within one hierarchy, while `parent` and `children` link items that were spawned separately but
 * end together. PoolManager::spawn() marks an item as out, links it and lets it awake.
 * PoolableItem::Despawn() undoes this and hands the item back through takeBack().
 */
#include "client/ui/pools/pool_manager.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/commands/finder.h"
#include "platform/scene/scene_json.h"
#include "runtime/log.h"

namespace client::ui {

PoolableItem& PoolableItem::Of(SceneObject& object) {
  PoolableItem* item = object.Find<PoolableItem>();
  if (!item) item = &object.Add<PoolableItem>();
  // On an inactive object, onAwake() hasn't run yet, so the item is joined here. A second call
  // changes nothing.
  item->join();
  return *item;
}

void PoolableItem::join() {
  // An item with a `source` is spawned by itself, so it looks for no owner, even under another
  // item's object.
  if (std::exchange(joined, true) || source || !Object().Parent()) return;
  owner = Object().Parent()->FindAbove<PoolableItem>();
  if (owner) owner->nested.emplace_back(this);
}

void PoolableItem::onStart() {
  if (!source && !owner) spawned();
}

bool PoolableItem::IsSpawned() const { return owner ? owner->IsSpawned() : out; }

void PoolableItem::spawned() {
  CatchAndLog([&] { OnSpawn.Raise(); }, this);
  // Loops over a copy, because a listener may add nested items through join().
  for (const Ref<PoolableItem>& item : std::vector(nested))
    if (item) item->spawned();
}

void PoolableItem::despawned() {
  CatchAndLog([&] { OnDespawn.Raise(); }, this);
  despawnOwnChildren();
  for (const Ref<PoolableItem>& item : std::vector(nested))
    if (item) item->despawned();
}

void PoolableItem::despawnOwnChildren() {
  // The list is emptied first, because Despawn() erases the child from its parent's list. The
  // check skips a child that a listener has meanwhile despawned or spawned elsewhere.
  for (const Ref<PoolableItem>& child : std::exchange(children, {}))
    if (child && child->parent.Get() == this) child->Despawn();
}

void PoolableItem::DespawnChildren() {
  despawnOwnChildren();
  for (const Ref<PoolableItem>& item : std::vector(nested))
    if (item) item->DespawnChildren();
}

void PoolableItem::Despawn() {
  if (owner) return despawned();
  // Cleared before the events, so that a listener that calls Despawn() again can't return the item
  // twice.
  if (!std::exchange(out, false)) return;
  if (parent) std::erase(parent->children, this);
  parent = nullptr;
  despawned();
  manager ? manager->takeBack(*this) : Object().Destroy();
}

PoolManager& PoolManager::Get() { return Finder::FindOrThrow<PoolManager>(); }

SceneObject& PoolManager::chamber() {
  if (!incubationChamber) {
    incubationChamber = &Object().CreateChild("IncubationChamber");
    incubationChamber->SetActive(false);
  }
  return *incubationChamber;
}

void PoolManager::onStart() {
  for (const PoolDefinition& definition : PoolDefinitions)
    if (definition.Template) poolOf(definition.Template);
}

TemplatePool& PoolManager::poolOf(const TemplatePtr& source) {
  if (const auto known = pools.find(source); known != pools.end()) return known->second;
  const auto found = std::ranges::find(PoolDefinitions, source, &PoolDefinition::Template);
  const PoolDefinition& counts = found == PoolDefinitions.end() ? defaults : *found;
  const auto enrol = [this, source](SceneObject& object) {
    PoolableItem* item = object.Find<PoolableItem>();
    if (!item) item = &object.Add<PoolableItem>();
    item->source = source;
    item->manager = this;
    // `out` starts as true, which suits items placed in a scene but not unused copies.
    item->out = false;
  };
  return pools.try_emplace(source, source, &chamber(), counts.MaxPoolCount, counts.PrePoolCount, enrol).first->second;
}

PoolableItem& PoolManager::spawn(const TemplatePtr& source, PoolableItem* poolParent, SceneObject* parent) {
  if (!source) throw std::invalid_argument("There is no template to spawn");
  PoolableItem& item = *poolOf(source).Request(nullptr).Find<PoolableItem>();
  // The item is marked and linked before it awakes, so its components already find it spawned if
  // they ask IsSpawned() or despawn it.
  item.out = true;
  item.parent = poolParent;
  if (poolParent) poolParent->children.emplace_back(&item);
  spawnedItems.emplace_back(&item);
  // This is when the item awakes, because unused items are children of an inactive object.
  item.Object().SetParent(parent);
  item.spawned();
  return item;
}

void PoolManager::takeBack(PoolableItem& item) {
  // Also drops entries whose item was destroyed without being despawned.
  std::erase_if(spawnedItems, [&](const auto& each) { return !each || each.Get() == &item; });
  if (!item.Destroyed()) poolOf(item.source).Release(item.Object());
}

std::vector<PoolableItem*> PoolManager::Spawned() const {
  std::vector<PoolableItem*> items;
  for (const Ref<PoolableItem>& item : spawnedItems)
    if (item) items.push_back(item.Get());
  return items;
}

void PoolManager::DespawnAll() {
  for (PoolableItem* item : Spawned())
    if (!item->parent) item->Despawn();
}

Steps<Wait> PoolManager::DespawnOverTime() {
  constexpr int itemsInAFrame = 5;
  int despawned = 0;
  // Children are despawned with their parents.
  for (const Ref<PoolableItem>& item : std::vector(spawnedItems)) {
    // Items may be destroyed or despawned between frames, so each is checked when its turn comes.
    // With 12 items to despawn, the routine pauses after the 5th and the 10th.
    if (!item || !item->IsSpawned() || item->parent) continue;
    item->Despawn();
    if (++despawned % itemsInAFrame == 0) co_yield NextFrame{};
  }
}

std::string PoolManager::GetStatistics() const {
  std::vector<std::string> lines;
  for (const auto& [source, pool] : pools) lines.push_back(pool.GetStatistics() + "\n");
  std::ranges::sort(lines);
  return fmt::format("Spawned Items:{}\n{}", Spawned().size(), fmt::join(lines, ""));
}

const SceneObject& PoolManager::Prototype(const TemplatePtr& source) {
  // Made once for each template and kept outside the pools, so it isn't lent out. A destroyed one
  // is replaced.
  Ref<SceneObject>& prototype = prototypes[source];
  if (!prototype) prototype = &source->Instantiate(&chamber());
  return *prototype;
}

DESCRIBE_RECORD(PoolableItem, void, OPERATION(Despawn, "Despawn"), OPERATION(DespawnChildren, "DespawnChildren"))
DESCRIBE_RECORD(PoolDefinition, void, MEMBER(Template, "template"), MEMBER(PrePoolCount, "prePoolCount"),
                MEMBER(MaxPoolCount, "maxPoolCount"))
DESCRIBE_RECORD(PoolManager, void, MEMBER(PoolDefinitions, "poolDefinitions"), MEMBER(defaults, "defaults"))

}  // namespace client::ui
