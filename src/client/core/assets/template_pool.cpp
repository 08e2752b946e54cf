/*
 * Reuses instances of templates instead of creating and destroying them each time. A TemplatePool
 * serves one template: unused instances wait inactive under the holder, Request() activates one,
 * and releasing it puts it back. TemplatePoolGroup picks the pool by template, and instantiates
 * and destroys directly where there is none.
 */
#include "client/core/assets/template_pool.h"

#include <algorithm>
#include <utility>

#include "client/core/scene/scene_objects.h"
#include "runtime/log.h"

namespace client::core {

// The pool is filled during its own construction, which calls make(). So source, holder and
// initialize must be initialized before it, which depends on their order in the class. The
// callbacks capture `this`, so the object must stay at its address.
TemplatePool::TemplatePool(TemplatePtr source, SceneObject* holder, int max, int preloaded,
                           std::function<void(SceneObject&)> initialize)
    : source(std::move(source)),
      holder(holder),
      initialize(std::move(initialize)),
      pool([this] { return Ref<SceneObject>(&make()); }, optionsFor(max, preloaded)) {}

TemplatePool::Instances::Options TemplatePool::optionsFor(int max, int preloaded) {
  // A max of -1 means no limit, while 0 keeps nothing, so that each released instance is
  // destroyed. The reset callback runs before the limit is checked, so an instance is put away
  // even if it is then destroyed.
  return {.reset = [this](Ref<SceneObject>& instance) { instance ? putAway(*instance) : void(); },
          .maxPoolSize = max < 0 ? std::nullopt : std::optional<std::size_t>(max),
          .overflow = [](Ref<SceneObject>& instance) { instance ? instance->Destroy() : void(); },
          .preloadCount = static_cast<std::size_t>(std::max(preloaded, 0)),
          .usable = [](const Ref<SceneObject>& instance) { return static_cast<bool>(instance); }};
}

SceneObject& TemplatePool::make() {
  SceneObject& instance = source->Instantiate(holder.Get(), ToIdentityTransform);
  // Runs once for each new instance, not each time it is requested again.
  if (initialize) initialize(instance);
  instance.SetActive(false);
  return instance;
}

void TemplatePool::putAway(SceneObject& instance) {
  instance.SetActive(false);
  instance.SetParent(holder.Get());
  ToIdentityTransform(instance);
}

SceneObject& TemplatePool::Request(SceneObject* parent) {
  // The pool drops references to instances that were destroyed while unused, so this one refers to
  // an object.
  SceneObject& instance = *pool.Get();
  // Without a parent, the instance stays where it is, which for an unused one is under the holder.
  if (parent && instance.Parent() != parent) instance.SetParent(parent);
  instance.SetActive(true);
  return instance;
}

void TemplatePool::EmptyPool() {
  // Instances in use aren't in this list and stay alive.
  for (const Ref<SceneObject>& instance : pool.Empty())
    if (instance) instance->Destroy();
}

void TemplatePoolGroup::AddPool(std::unique_ptr<TemplatePool> pool) {
  const Template* source = pool->Source().get();
  // The first pool for a template stays. The new one is emptied before it is dropped, or its
  // preloaded instances would remain under their holder.
  if (pools.contains(source)) return pool->EmptyPool();
  pools[source] = std::move(pool);
}

SceneObject* TemplatePoolGroup::Request(const TemplatePtr& source, SceneObject* parent) {
  if (!source) {
    LogError("Null template requested in TemplatePoolGrouping, unsupported");
    return nullptr;
  }
  const auto* pool = pools.Find(source.get());
  return pool ? &(*pool)->Request(parent) : &source->Instantiate(parent, ToIdentityTransform);
}

void TemplatePoolGroup::Release(const TemplatePtr& source, SceneObject& instance) {
  if (!source) return LogError("Null template to be released in TemplatePoolGrouping, unsupported");
  const auto* pool = pools.Find(source.get());
  pool ? (*pool)->Release(instance) : instance.Destroy();
}

void TemplatePoolGroup::EmptyPool(const TemplatePtr& source) {
  // The pool itself stays in the group, so later requests still go through it and make new
  // instances.
  if (const auto* pool = pools.Find(source.get())) (*pool)->EmptyPool();
}

void TemplatePoolGroup::EmptyAllPools() {
  for (const auto& [source, pool] : pools) pool->EmptyPool();
}

std::string TemplatePoolGroup::GetStatistics() const {
  std::string text;
  for (const auto& [source, pool] : pools) text += pool->GetStatistics() + "\n";
  return text;
}

}  // namespace client::core
