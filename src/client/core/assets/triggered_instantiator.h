#pragma once

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "platform/scene/template.h"

namespace client::core {

// Makes one instance of something when it is told to, and takes it away again.
class ITriggeredInstantiator {
 public:
  virtual ~ITriggeredInstantiator() = default;

  // The instance, which is made unless it is there. None when there is nothing to make it of.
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
  // At each Instantiate() that has an instance to answer with, new or not.
  virtual void configureInstance(SceneObject&) {}
  virtual void cleanupInstance(SceneObject&) {}

 private:
  Ref<SceneObject> instance;
};

}  // namespace client::core
