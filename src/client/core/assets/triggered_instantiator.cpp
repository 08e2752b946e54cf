/*
 * Makes one instance of a template on the first request and returns the same one on later
 * requests, until it is destroyed. Subclasses adapt it through configureInstance() and
 * cleanupInstance().
 */
#include "client/core/assets/triggered_instantiator.h"

#include "client/core/scene/scene_objects.h"
#include "platform/scene/scene_json.h"

namespace client::core {

SceneObject* TriggeredInstantiator::Instantiate() {
  if (source && !instance) {
    instance = ZeroOutTransform ? &InstantiateAndZero(*source, &Object()) : &source->Instantiate(&Object());
    if (instance && siblingIndex >= 0) instance->SetSiblingIndex(siblingIndex);
  }
  // Also runs for an instance from an earlier call, so an override must tolerate being applied
  // repeatedly to the same object.
  if (instance) configureInstance(*instance);
  return instance.Get();
}

void TriggeredInstantiator::DestroyInstance() {
  SceneObject* leaving = instance.Get();
  if (!leaving) return;
  // Cleanup comes before Destroy(), so that an override still gets a live object.
  cleanupInstance(*leaving);
  leaving->Destroy();
}

// clang-format off
DESCRIBE_RECORD(TriggeredInstantiator, void,
                MEMBER(source, "template"),
                MEMBER(ZeroOutTransform, "zeroOutTransform"),
                MEMBER(siblingIndex, "siblingIndex"),
                OPERATION(Instantiate, "Instantiate"),
                OPERATION(DestroyInstance, "DestroyInstance"))
// clang-format on

}  // namespace client::core
