/*
 * Spawns visual effects from pooled templates and ends them by a timer, by an animation or with
 * the item they belong to. FXHelper turns a key into a template and a spawn point, and
 * FXUnit::Spawn() takes the copy from the PoolManager and places it. Persistent effects are also
 * kept in `spawnedFX`, where one entry covers both the wait for the next frame and the effect
 * itself. When the effect is despawned, its entry goes too.
 */
#include "client/ui/pools/effects.h"

#include <algorithm>
#include <utility>

#include "platform/animation/animator.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/scene/transform.h"
#include "runtime/loop.h"

namespace client::ui {
namespace {

Steps<Wait> despawnLater(Ref<FXUnit> effect, float seconds) {
  co_yield Seconds{seconds};
  if (effect) effect->FXDespawn();
}

}  // namespace

// The effect first appears under `under` to take over its place, and only then is it detached. The
// timer comes last, because DespawnAfter() ends the effect at once if its object is inactive.
FXUnit& FXUnit::Spawn(const TemplatePtr& source, PoolableItem& poolParent, SceneObject& under) {
  FXUnit& effect = PoolManager::Get().Spawn<FXUnit>(source, &poolParent, &under);
  effect.Poolable();
  if (effect.position != FXPosition::Local) effect.Detach();
  if (effect.position == FXPosition::GlobalIndependent) {
    TransformOf(effect).SetLocalScale(vec3(1));
    TransformOf(effect).SetLocalRotation(NoRotation);
  }
  if (effect.despawnAfter > 0) effect.DespawnAfter(effect.despawnAfter);
  return effect;
}

// A new call replaces the running timer: after DespawnAfter(5) and, two seconds later,
// DespawnAfter(1), the effect ends at second 3.
void FXUnit::DespawnAfter(float seconds) {
  if (!Object().ActiveInHierarchy()) return FXDespawn();
  timer.Stop();
  // Started by the loop, because a routine of the effect itself would end when the effect is hidden.
  timer = Loop::Main().Start(nullptr, despawnLater(this, seconds));
}

void FXUnit::onDespawn() {
  MirrelView::onDespawn();
  // A pooled effect may be used again, and an old timer would cut its next use short.
  timer.Stop();
}

void FXUnit::TransitionOut() {
  PlayTrigger("Out");
  if (timer.Ended()) EnsureCall(Object(), "FXDespawn");
}

void FXUnit::Detach() {
  Canvas* canvas = Object().Parent() ? CanvasOf(*Object().Parent()) : nullptr;
  SetParentInPlace(Object(), canvas ? &canvas->Root().Object() : nullptr);
}

const FXUnitData* FXHelper::GetFXSpawnDatum(const std::string& key) const {
  const auto found = std::ranges::find(spawns.rbegin(), spawns.rend(), key, &FXUnitData::key);
  return found == spawns.rend() ? nullptr : &*found;
}

FXUnit* FXHelper::SpawnInternal(const std::string& key) {
  const FXUnitData* data = GetFXSpawnDatum(key);
  // The fallback only supplies the data: the effect still ends with this object's item. The
  // fallback's own fallback isn't searched.
  if (!data && fallback) data = fallback->GetFXSpawnDatum(key);
  if (!data) return nullptr;
  return &FXUnit::Spawn(data->unit, PoolableItem::Of(Object()), data->spawnPoint ? *data->spawnPoint : Object());
}

FXUnit& FXHelper::Spawn(const TemplatePtr& source) {
  return FXUnit::Spawn(source, PoolableItem::Of(Object()), Object());
}

Steps<Wait> FXHelper::spawnLater(std::string key, bool persist) {
  co_yield NextFrame{};
  // Persist() may have stored an effect for the key during the wait.
  if (persist && GetSpawnedFX(key)) co_return;
  FXUnit* effect = SpawnInternal(key);
  if (persist) Persist(key, effect);
}

void FXHelper::FXSpawn(const std::string& key) {
  if (Object().ActiveInHierarchy()) Start(spawnLater(key, false));
}

void FXHelper::FXSpawnAndPersist(const std::string& key) {
  Persisted& entry = spawnedFX[key];
  // A spawn that is still waiting counts as well, so two calls in one frame give one effect.
  if (!entry.unit && entry.coming.Ended() && Object().ActiveInHierarchy()) entry.coming = Start(spawnLater(key, true));
}

void FXHelper::Persist(const std::string& key, FXUnit* unit) {
  Persisted& entry = spawnedFX[key];
  entry.unit = unit;
  // Forgets the effect once it is back in its pool, because others may use it then.
  entry.despawning = unit ? unit->Poolable().OnDespawn.Listen([this, key] { spawnedFX.erase(key); }) : nullptr;
}

FXUnit* FXHelper::GetSpawnedFX(const std::string& key) const {
  const auto found = spawnedFX.find(key);
  return found == spawnedFX.end() ? nullptr : found->second.unit.Get();
}

std::vector<std::string> FXHelper::GetSpawnedFXKeys() const {
  std::vector<std::string> keys;
  for (const auto& [key, entry] : spawnedFX) keys.push_back(key);
  return keys;
}

FXUnit* FXHelper::FXDespawnPersisted(const std::string& key) {
  FXUnit* effect = GetSpawnedFX(key);
  if (!effect && fallback) effect = fallback->GetSpawnedFX(key);
  // The entry goes before the transition starts, so the key is free for a new effect while the old
  // one is still leaving. Stopping `coming` cancels a spawn that hasn't happened yet.
  if (const auto entry = spawnedFX.extract(key)) entry.mapped().coming.Stop();
  if (effect) effect->TransitionOut();
  return effect;
}

DESCRIBE_RECORD(FXUnit, MirrelView, MEMBER(despawnAfter, "despawnAfter"), MEMBER(position, "position"),
                OPERATION(FXDespawn, "FXDespawn"), OPERATION(TransitionOut, "TransitionOut"),
                OPERATION(Detach, "Detach"))
DESCRIBE_RECORD(FXUnitData, void, MEMBER(key, "key"), MEMBER(spawnPoint, "spawnPoint"), MEMBER(unit, "unit"))
DESCRIBE_RECORD(FXHelper, void, MEMBER(spawns, "spawns"), OPERATION(FXSpawn, "FXSpawn"),
                OPERATION(FXSpawnAndPersist, "FXSpawnAndPersist"), OPERATION(FXDespawnPersisted, "FXDespawnPersisted"))

}  // namespace client::ui
