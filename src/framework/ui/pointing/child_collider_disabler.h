#pragma once

#include "foundation/json/class_info.h"
#include "framework/ui/ui.h"
#include "runtime/component.h"

namespace framework::ui {

// Enables or disables all colliders on its object and below it, in the first onUpdate() after `enableColliders` has
// changed.
class ChildColliderDisabler final : public Component {
 public:
  bool enableColliders = true;

  RECORD(ChildColliderDisabler);

 private:
  void onUpdate() override;

  bool lastEnabled = true;
};

}  // namespace framework::ui
