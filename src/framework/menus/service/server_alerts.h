#pragma once

#include <memory>

#include "client/shell/service/rate_limit.h"
#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace framework::menus {

// The service that shows what the game server tells once. It stands beside the hub of that and the AlertQueue, and
// waits until the user is on Home.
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
