#pragma once

#include "client/core/core.h"
#include "foundation/attributes/versioned_model.h"
#include "runtime/component.h"

namespace client::core {

// A service of the scene that holds data for views to follow. The Finder finds it.
class DataProvider : public Component, public VersionedModel {
 public:
  // Returns whether the data has arrived.
  virtual bool Initialized() const { return initialized; }

 protected:
  void setInitialized(bool value) {
    if (value != initialized) markDirty();
    initialized = value;
  }

 private:
  bool initialized = false;
};

}  // namespace client::core
