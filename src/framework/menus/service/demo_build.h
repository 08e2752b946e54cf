#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// Belongs on objects that a demo leaves out.
class DisableOnDemoBuild final : public Component {
 public:
  // Whether the object is destroyed, and not only deactivated.
  bool shouldDestroy = false;

  RECORD(DisableOnDemoBuild);

 private:
  void onStart() override;
};

}  // namespace framework::menus
