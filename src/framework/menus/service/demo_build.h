#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// On what a demo leaves out.
class DisableOnDemoBuild final : public Component {
 public:
  // Else it is only switched off.
  bool shouldDestroy = false;

  RECORD(DisableOnDemoBuild);

 private:
  void onStart() override;
};

}  // namespace framework::menus
