#pragma once

#include <memory>

#include "client/shell/service/rate_limit.h"
#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace framework::menus {

// The service that shows the game server's alerts, one at a time, while the user is at the first dialog of the home
// screen and nothing is open over it. Belongs on the object of the GameServer and the AlertQueue.
class ServerAlerts final : public Component {
 public:
  RECORD(ServerAlerts);

 private:
  void onStart() override;
  void onUpdate() override;
  void onDestroy() override { listening = nullptr; }

  Subscription listening;
  RoutineHandle presenting;
  RateLimit interruptions;
};

}  // namespace framework::menus
