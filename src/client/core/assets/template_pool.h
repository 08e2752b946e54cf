#pragma once

#include <functional>
#include <memory>
#include <string>

#include "client/core/assets/pool.h"
#include "foundation/util/ordered_map.h"
#include "platform/scene/template.h"

namespace client::core {

// Instances of one template, which wait inactive below a holder between their uses.
class TemplatePool {
 public:
  // A negative `max` is no limit. `initialize` is called once for each instance, when it has been made.
  TemplatePool(TemplatePtr source, SceneObject* holder, int max = -1, int preloaded = 0,
               std::function<void(SceneObject&)> initialize = {});
  TemplatePool(const TemplatePool&) = delete;
  TemplatePool& operator=(const TemplatePool&) = delete;

  const TemplatePtr& Source() const { return source; }

  // An active instance at the origin of the parent; without one, of the holder.
  SceneObject& Request(SceneObject* parent);
  // Takes it out of play at once. When the pool is full it is destroyed.
  void Release(SceneObject& instance) { pool.Release(&instance); }
  // Destroys those that wait.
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

// A pool for each of some templates. Instances of any other are made and destroyed.
class TemplatePoolGroup {
 public:
  bool HasPool(const TemplatePtr& source) const { return pools.contains(source.get()); }
  // A second pool for the same template is dropped, with what waits in it.
  void AddPool(std::unique_ptr<TemplatePool> pool);

  // Without a template, both log an error and do nothing.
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
