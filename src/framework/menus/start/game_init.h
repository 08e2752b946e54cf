#pragma once

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"

namespace framework::menus {

// Belongs in the main scene. Starts the services, and then opens the home screen or what the command line names.
class GameInit final : public Component {
 public:
  // Returns whether the services have started.
  bool Initialized() const { return initialized; }

  RECORD(GameInit);

 private:
  void onStart() override;
  static Steps<Wait> startUp(Ref<GameInit> self);

  bool initialized = false;
};

}  // namespace framework::menus
