#pragma once

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::core {

// Keeps its object alive when the scene changes.
class PersistOnLoad final : public Component {
 public:
  RECORD(PersistOnLoad);

 private:
  void onAwake() override;
};

}  // namespace client::core
