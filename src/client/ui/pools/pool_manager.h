#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/core/assets/template_pool.h"
#include "client/core/scene/or_throw.h"
#include "client/ui/ui.h"
#include "foundation/json/class_info.h"
#include "platform/scene/template.h"
#include "runtime/event.h"

namespace client::ui {

class PoolManager;

// Lets an object be spawned and despawned. There are three kinds of items. A spawned one returns to its pool. One that
// is nested in the template of another item is spawned and despawned with that item. One that was placed in a scene is
// destroyed.
class PoolableItem final : public Component {
 public:
  // Returns the object's PoolableItem, which is added if there is none.
  static PoolableItem& Of(SceneObject& object);

  // Raised each time the item has left its pool, or, if it was placed in a scene, when it starts.
  Event<> OnSpawn;
  // Raised when the item is despawned, but before its children are. Its children are the items that were spawned with
  // this item as their `poolParent`.
  Event<> OnDespawn;

  // Also despawns its nested items, and its children (see OnDespawn). Does nothing to an item that is in its pool.
  void Despawn();
  // Despawns the children of the item and of its nested items, but not these items themselves.
  void DespawnChildren();
  bool IsSpawned() const;

  RECORD(PoolableItem);

 private:
  friend class PoolManager;

  void onAwake() override { join(); }
  void onStart() override;
  void join();
  void spawned();
  void despawned();
  void despawnOwnChildren();

  TemplatePtr source;  // nullptr unless the item comes from a pool
  Ref<PoolManager> manager;
  bool out = true;
  bool joined = false;
  Ref<PoolableItem> owner;
  std::vector<Ref<PoolableItem>> nested;
  Ref<PoolableItem> parent;
  std::vector<Ref<PoolableItem>> children;
};

struct PoolDefinition {
  TemplatePtr Template;
  int PrePoolCount = 0;  // how many copies are created at the start
  int MaxPoolCount = 0;  // how many unused copies are kept; below 0: all

  RECORD(PoolDefinition);
};

// The service that lends out copies of templates, and takes them back to be used again.
class PoolManager final : public Component {
 public:
  // If several are for the same template, the first one is used.
  std::vector<PoolDefinition> PoolDefinitions;
  // For templates without a definition. By default, their copies are destroyed when they are despawned.
  PoolDefinition defaults;

  // Throws if the loaded scenes have no PoolManager.
  static PoolManager& Get();

  // Returns an active copy of the template, at the origin of `parent` or at the top of the scene. It is despawned with
  // `poolParent` at the latest. Throws if there is no template, or if its top object has no T.
  template <class T>
  T& Spawn(const TemplatePtr& source, PoolableItem* poolParent = nullptr, SceneObject* parent = nullptr) {
    return OrThrow(spawn(source, poolParent, parent).Object().template Find<T>());
  }
  void DespawnAll();
  // Like DespawnAll(), but despawns only five items per frame, so that what is visible meanwhile keeps moving.
  Steps<Wait> DespawnOverTime();
  // Returns the items in the order in which they were spawned.
  std::vector<PoolableItem*> Spawned() const;
  // Returns a text that says how many items are spawned, and how many wait in each pool.
  std::string GetStatistics() const;

  // Returns a copy that is never active, to read the values of the template's components.
  const SceneObject& Prototype(const TemplatePtr& source);

  RECORD(PoolManager);

 private:
  friend class PoolableItem;

  void onStart() override;
  PoolableItem& spawn(const TemplatePtr& source, PoolableItem* poolParent, SceneObject* parent);
  void takeBack(PoolableItem& item);
  TemplatePool& poolOf(const TemplatePtr& source);
  SceneObject& chamber();

  std::map<TemplatePtr, TemplatePool> pools;
  std::map<TemplatePtr, Ref<SceneObject>> prototypes;
  std::vector<Ref<PoolableItem>> spawnedItems;
  Ref<SceneObject> incubationChamber;
};

}  // namespace client::ui
