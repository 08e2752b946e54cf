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

// An object's place in the pools. It is of one of three kinds: spawned, which goes back to its pool; nested in the
// template of another item, which comes and goes with that one; or placed in a scene, which is destroyed.
class PoolableItem final : public Component {
 public:
  // The object's, which gets one if it has none.
  static PoolableItem& Of(SceneObject& object);

  // Each time it has left its pool; for one that was placed, when it starts.
  Event<> OnSpawn;
  // Before what was spawned as its child goes.
  Event<> OnDespawn;

  // With its children and what is nested in it. Does nothing to one that is in its pool.
  void Despawn();
  // What was spawned as its child, or as one of what is nested in it. It stays itself.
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

  TemplatePtr source;  // none unless it comes from a pool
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
  int PrePoolCount = 0;  // made at the start
  int MaxPoolCount = 0;  // how many are kept while nobody needs them; below 0: all

  RECORD(PoolDefinition);
};

// The service that lends out copies of templates, and takes them back to be used again.
class PoolManager final : public Component {
 public:
  // Of two for one template the first counts.
  std::vector<PoolDefinition> PoolDefinitions;
  // For templates without a definition. Unless it says otherwise, they are destroyed when they come back.
  PoolDefinition defaults;

  // Throws where the scenes have none.
  static PoolManager& Get();

  // An active copy at the origin of `parent`, or at the top of the scene. It is despawned with `poolParent` at the
  // latest. Throws without a template, or where its top has no T.
  template <class T>
  T& Spawn(const TemplatePtr& source, PoolableItem* poolParent = nullptr, SceneObject* parent = nullptr) {
    return OrThrow(spawn(source, poolParent, parent).Object().template Find<T>());
  }
  void DespawnAll();
  // The same with five items a frame, for when something is seen meanwhile.
  Steps<Wait> DespawnOverTime();
  // In the order in which they were spawned.
  std::vector<PoolableItem*> Spawned() const;
  // For people: how many are out, and how many wait in each pool.
  std::string GetStatistics() const;

  // A copy that never awakes, to read what the template's components say.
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
