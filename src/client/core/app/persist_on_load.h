#pragma once

#include "client/core/core.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace client::core {

// Its object outlives every change of scene.
class PersistOnLoad final : public Component {
 public:
  RECORD(PersistOnLoad);

 private:
  void onAwake() override;
};

}  // namespace client::core
