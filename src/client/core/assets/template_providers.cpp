/*
 * Hands out pooled scene objects for data compositions and remembers which pool each one came
 * from, so that a caller can give an object back without naming its pool. The subclass picks the
 * pool; the base class requests an instance from it, records the instance's id, and looks that id
 * up again on release. The variant with a single pool builds it in onAwake(). Before that, or
 * without a template, each request ends in a logged error and nullptr.
 */
#include "client/core/assets/template_providers.h"

#include <string>

#include "platform/scene/scene_json.h"
#include "runtime/log.h"
#include "runtime/type_name.h"

namespace client::core {

SceneObject* PooledTemplateProvider::GetTemplateInstanceForData(const DataComposition& data, SceneObject* parent) {
  TemplatePool* pool = getTemplatePoolForData(data);
  if (!pool) {
    std::string text = "Failed to get a valid template instance for data:";
    for (const DataComponentPtr& each : data.Components()) {
      const DataComponent& component = *each;
      text += "\n" + TypeName(typeid(component));
    }
    WriteLog(LogKind::Error, text, this);
    return nullptr;
  }
  SceneObject& instance = pool->Request(parent);
  poolOfInstance[instance.InstanceId()] = pool;
  return &instance;
}

bool PooledTemplateProvider::HasHandedOut(const SceneObject& instance) const {
  return poolOfInstance.contains(instance.InstanceId());
}

void PooledTemplateProvider::ReleaseTemplateInstance(SceneObject& instance) {
  TemplatePool* pool = poolOfInstance.GetOrElse(instance.InstanceId(), nullptr);
  if (!pool)
    return LogError("Tried to release a template instance {}, which was not requested from this provider.",
                    instance.Name());
  // The entry is removed first, because a full pool destroys the instance. A second release of the
  // same instance then finds no pool and only logs the error above.
  poolOfInstance.erase(instance.InstanceId());
  pool->Release(instance);
}

void PooledSingleTemplateProvider::onAwake() {
  SceneObject* holder = defaultInstanceParent ? defaultInstanceParent.Get() : &Object();
  if (source) pool = std::make_unique<TemplatePool>(source, holder, maxPoolSize, initialPoolSize);
}

// clang-format off
DESCRIBE_RECORD(PooledSingleTemplateProvider, void,
                MEMBER(source, "template"),
                MEMBER(maxPoolSize, "maxPoolSize"),
                MEMBER(initialPoolSize, "initialPoolSize"),
                MEMBER(defaultInstanceParent, "defaultInstanceParent"))
// clang-format on

}  // namespace client::core
