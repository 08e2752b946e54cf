#pragma once

#include <functional>
#include <memory>
#include <string>

#include "client/core/assets/pool.h"
#include "foundation/util/ordered_map.h"
#include "platform/scene/template.h"

namespace client::core {

// A pool of instances of one template. Unused instances are inactive children of `holder`.
class TemplatePool {
 public:
  // A negative `max` is no limit. `initialize` is called once for each instance, when it has been made.
  TemplatePool(TemplatePtr source, SceneObject* holder, int max = -1, int preloaded = 0,
               std::function<void(SceneObject&)> initialize = {});
  TemplatePool(const TemplatePool&) = delete;
  TemplatePool& operator=(const TemplatePool&) = delete;

  const TemplatePtr& Source() const { return source; }

  // Returns an active instance at the origin of `parent`. If `parent` is null, uses the constructor's `holder` instead.
  SceneObject& Request(SceneObject* parent);
  // Deactivates the instance at once and puts it back into the pool. If the pool is full, the instance is destroyed.
  void Release(SceneObject& instance) { pool.Release(&instance); }
  // Destroys the unused instances.
  void EmptyPool();

  std::string GetStatistics() const { return source->Path() + " " + pool.GetStatistics(); }

 private:
  using Instances = Pool<Ref<SceneObject>>;

  Instances::Options optionsFor(int max, int preloaded);
  SceneObject& make();
  void putAway(SceneObject& instance);

  TemplatePtr source;
  Ref<SceneObject> holder;
  std::function<void(SceneObject&)> initialize;
  Instances pool;
};

// Pools for several templates. Instances of templates without a pool are created and destroyed each time.
class TemplatePoolGroup {
 public:
  bool HasPool(const TemplatePtr& source) const { return pools.contains(source.get()); }
  // If there already is a pool for the same template, the new one is destroyed, with its unused instances.
  void AddPool(std::unique_ptr<TemplatePool> pool);

  // If `source` is null, Request() and Release() only log an error, and Request() returns nullptr.
  SceneObject* Request(const TemplatePtr& source, SceneObject* parent);
  void Release(const TemplatePtr& source, SceneObject& instance);

  void EmptyPool(const TemplatePtr& source);
  void EmptyAllPools();
  // A line for each pool.
  std::string GetStatistics() const;

 private:
  OrderedMap<const Template*, std::unique_ptr<TemplatePool>> pools;
};

}  // namespace client::core
