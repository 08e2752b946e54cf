#pragma once

#include "foundation/json/class_info.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

namespace framework::ui {

// Switches all colliders of its object and of those below it off and on, in the next frame.
class ChildColliderDisabler final : public Component {
 public:
  bool enableColliders = true;

  RECORD(ChildColliderDisabler);

 private:
  void onUpdate() override;

  bool lastEnabled = true;
};

}  // namespace framework::ui
