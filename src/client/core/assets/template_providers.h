#pragma once

#include <memory>

#include "client/core/assets/template_pool.h"
#include "client/core/data/data_composition.h"
#include "foundation/json/class_info.h"

// Components that provide the rows of a list for the ProviderInstantiator on the same object.

namespace client::core {

// Chooses a template for each item in the list that the ProviderInstantiator on the same object shows.
class TemplateProvider : public Component {
 public:
  // May return nullptr.
  virtual TemplatePtr GetTemplateForData(const DataComposition& data) = 0;
};

// Like TemplateProvider, but reuses objects: it takes the object for each row from a pool, and later returns the object
// to that pool.
class PooledTemplateProvider : public Component {
 public:
  // Returns an instance from the pool for `data`. If there is no such pool, logs an error and returns nullptr.
  SceneObject* GetTemplateInstanceForData(const DataComposition& data, SceneObject* parent);
  bool HasHandedOut(const SceneObject& instance) const;
  // Returns the instance to its pool. If it isn't from this provider, only logs an error.
  void ReleaseTemplateInstance(SceneObject& instance);

 protected:
  // Returns a pool that lives as long as this component, or nullptr.
  virtual TemplatePool* getTemplatePoolForData(const DataComposition& data) = 0;

 private:
  // By the instance's id.
  OrderedMap<int, TemplatePool*> poolOfInstance;
};

// A PooledTemplateProvider with a single pool, for lists in which all items have the same template.
class PooledSingleTemplateProvider final : public PooledTemplateProvider {
 public:
  TemplatePtr source;
  // Negative: no limit.
  int maxPoolSize = -1;
  int initialPoolSize = 0;
  // The parent of unused rows. If it is null, they are children of this component's object.
  Ref<SceneObject> defaultInstanceParent;

  RECORD(PooledSingleTemplateProvider);

 private:
  void onAwake() override;
  TemplatePool* getTemplatePoolForData(const DataComposition&) override { return pool.get(); }

  std::unique_ptr<TemplatePool> pool;
};

}  // namespace client::core
