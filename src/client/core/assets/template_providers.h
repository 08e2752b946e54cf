#pragma once

#include <memory>

#include "client/core/assets/template_pool.h"
#include "client/core/data/data_composition.h"
#include "foundation/json/class_info.h"

// Beside a ProviderInstantiator, these say where its rows come from.

namespace client::core {

// Chooses a template for each row.
class TemplateProvider : public Component {
 public:
  // May be none.
  virtual TemplatePtr GetTemplateForData(const DataComposition& data) = 0;
};

// Takes rows from pools.
class PooledTemplateProvider : public Component {
 public:
  // None, and an error in the log, when there is no pool for the data.
  SceneObject* GetTemplateInstanceForData(const DataComposition& data, SceneObject* parent);
  bool HasHandedOut(const SceneObject& instance) const;
  // One that didn't come from here is logged as an error, and left alone.
  void ReleaseTemplateInstance(SceneObject& instance);

 protected:
  // A pool that lives as long as this does, or none.
  virtual TemplatePool* getTemplatePoolForData(const DataComposition& data) = 0;

 private:
  // By the instance's id.
  OrderedMap<int, TemplatePool*> poolOfInstance;
};

// One pool for all rows.
class PooledSingleTemplateProvider final : public PooledTemplateProvider {
 public:
  TemplatePtr source;
  // Negative: no limit.
  int maxPoolSize = -1;
  int initialPoolSize = 0;
  // Where rows wait. Without one, below this object.
  Ref<SceneObject> defaultInstanceParent;

  RECORD(PooledSingleTemplateProvider);

 private:
  void onAwake() override;
  TemplatePool* getTemplatePoolForData(const DataComposition&) override { return pool.get(); }

  std::unique_ptr<TemplatePool> pool;
};

}  // namespace client::core
