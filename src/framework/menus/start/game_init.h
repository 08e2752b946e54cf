#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// In the main scene: brings the services up, and leads home, or to where the command line says.
class GameInit final : public Component {
 public:
  // The services are up.
  bool Initialized() const { return initialized; }

  RECORD(GameInit);

 private:
  void onStart() override;
  static Steps<Wait> startUp(Ref<GameInit> self);

  bool initialized = false;
};

}  // namespace framework::menus
