#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/ui/views/mirrel_view.h"
#include "foundation/util/enum_names.h"

namespace client::ui {

// Local: it moves with its spawn point. Global: it stays where it appeared. GlobalIndependent: and is upright there, in
// its own size.
VORN_ENUM(FXPosition, Local, Global, GlobalIndependent);

// At the top of an effect's template: a glow, a puff. It ends by its time, by its animation's call of "FXDespawn", or
// with whoever spawned it.
class FXUnit : public MirrelView {
 public:
  float despawnAfter = 0;  // seconds; 0: never
  FXPosition position = FXPosition::Local;

  static FXUnit& Spawn(const TemplatePtr& source, PoolableItem& poolParent, SceneObject& under);

  // At once where it is inactive.
  void DespawnAfter(float seconds);
  void FXDespawn() { DestroyNow(); }
  // Fires the trigger "Out". Where no animation then ends it, it ends at once.
  void TransitionOut();
  // It stays where it is, on the same canvas if it is on one.
  void Detach();

  RECORD(FXUnit);

 protected:
  void onDespawn() override;

 private:
  RoutineHandle timer;
};

struct FXUnitData {
  std::string key;
  Ref<SceneObject> spawnPoint;  // without one, the helper's object
  TemplatePtr unit;

  RECORD(FXUnitData);
};

// The effects that a view can show, by name. They end with it at the latest.
class FXHelper : public Component {
 public:
  // Of equal keys the last counts.
  std::vector<FXUnitData> spawns;

  // Is asked for the keys that this one doesn't know; none ends that.
  void AddFallback(FXHelper* other) { fallback = other; }
  // Of its own; none for an unknown key.
  const FXUnitData* GetFXSpawnDatum(const std::string& key) const;
  bool ContainsKey(const std::string& key) const { return GetFXSpawnDatum(key); }

  // Now. None for an unknown key.
  FXUnit* SpawnInternal(const std::string& key);
  FXUnit& Spawn(const TemplatePtr& source);
  // In the next frame.
  void FXSpawn(const std::string& key);

  // Effects that stay until they are told to go. The first of these two spawns in the next frame, unless the key has
  // one by then or was despawned meanwhile.
  void FXSpawnAndPersist(const std::string& key);
  void Persist(const std::string& key, FXUnit* unit);
  FXUnit* GetSpawnedFX(const std::string& key) const;
  std::vector<std::string> GetSpawnedFXKeys() const;
  // Starts the way out of the key's effect, its own or else its fallback's, and answers it.
  FXUnit* FXDespawnPersisted(const std::string& key);

  RECORD(FXHelper);

 private:
  struct Persisted {
    Ref<FXUnit> unit;
    Subscription despawning;
    RoutineHandle coming;
  };

  Steps<Wait> spawnLater(std::string key, bool persist);

  Ref<FXHelper> fallback;
  std::map<std::string, Persisted> spawnedFX;
};

}  // namespace client::ui
