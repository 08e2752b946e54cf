#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// In the first scene: brings the services up, and leads home.
class GameInit final : public Component {
 public:
  RECORD(GameInit);

 private:
  void onStart() override;
};

}  // namespace framework::menus
