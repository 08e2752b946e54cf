#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/ui/views/mirrel_view.h"
#include "foundation/util/enum_names.h"

namespace client::ui {

// Local effects move with their spawn point. Global ones stay where they appeared. GlobalIndependent ones also ignore
// the rotation and the scale of the spawn point.
VORN_ENUM(FXPosition, Local, Global, GlobalIndependent);

// A visual effect, such as a glow or a puff. Belongs on the top object of its template. It ends after its time, when
// its animation calls "FXDespawn", or with the item that spawned it.
class FXUnit : public MirrelView {
 public:
  float despawnAfter = 0;  // seconds; 0: never
  FXPosition position = FXPosition::Local;

  static FXUnit& Spawn(const TemplatePtr& source, PoolableItem& poolParent, SceneObject& under);

  // Ends the effect after this many seconds of game time. If the effect's object is inactive, ends it at once.
  void DespawnAfter(float seconds);
  void FXDespawn() { DestroyNow(); }
  // Fires the trigger "Out". If neither an animation nor a timer is going to end the effect, it ends at once.
  void TransitionOut();
  // Removes the effect from its parent. It stays where it is, on the same canvas if it is on one.
  void Detach();

  RECORD(FXUnit);

 protected:
  void onDespawn() override;

 private:
  RoutineHandle timer;
};

struct FXUnitData {
  std::string key;
  Ref<SceneObject> spawnPoint;  // if not set, the object of the FXHelper
  TemplatePtr unit;

  RECORD(FXUnitData);
};

// The effects that a view can show, by name. They end with the view at the latest.
class FXHelper : public Component {
 public:
  // If several have the same key, the last one is used.
  std::vector<FXUnitData> spawns;

  // Uses `other` for the keys that this helper doesn't know. With nullptr, there is no fallback.
  void AddFallback(FXHelper* other) { fallback = other; }
  // Searches only this helper's own effects. Returns nullptr for an unknown key.
  const FXUnitData* GetFXSpawnDatum(const std::string& key) const;
  bool ContainsKey(const std::string& key) const { return GetFXSpawnDatum(key); }

  // Spawns the effect at once. Returns nullptr for an unknown key.
  FXUnit* SpawnInternal(const std::string& key);
  FXUnit& Spawn(const TemplatePtr& source);
  // Spawns the effect in the next frame.
  void FXSpawn(const std::string& key);

  // Functions for effects that stay until FXDespawnPersisted() is called. FXSpawnAndPersist() spawns an effect in the
  // next frame, unless the key already has one by then, or FXDespawnPersisted() was called for it meanwhile.
  void FXSpawnAndPersist(const std::string& key);
  void Persist(const std::string& key, FXUnit* unit);
  FXUnit* GetSpawnedFX(const std::string& key) const;
  std::vector<std::string> GetSpawnedFXKeys() const;
  // Calls TransitionOut() on the effect that Persist() has stored for this key, and returns the effect. If this helper
  // has none, the helper from AddFallback() is searched. Returns nullptr if neither has one.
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
