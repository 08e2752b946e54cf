#pragma once

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "platform/scene/template.h"

namespace client::core {

// Creates an instance of something on request, and destroys it again.
class ITriggeredInstantiator {
 public:
  virtual ~ITriggeredInstantiator() = default;

  // Returns the instance, and creates it if it doesn't exist yet. Returns nullptr if there is nothing to create it
  // from.
  virtual SceneObject* Instantiate() = 0;
  virtual void DestroyInstance() = 0;
  virtual bool Instantiated() const = 0;
};

// Keeps at most one instance of its template below its object.
class TriggeredInstantiator : public Component, public ITriggeredInstantiator {
 public:
  SceneObject* Instantiate() override;
  void DestroyInstance() override;
  bool Instantiated() const override { return static_cast<bool>(instance); }

  TemplatePtr source;
  bool ZeroOutTransform = true;
  // Negative: the last child.
  int siblingIndex = -1;

  RECORD(TriggeredInstantiator);

 protected:
  // Called by each Instantiate() that returns an instance, whether it is new or not.
  virtual void configureInstance(SceneObject&) {}
  virtual void cleanupInstance(SceneObject&) {}

 private:
  Ref<SceneObject> instance;
};

}  // namespace client::core
