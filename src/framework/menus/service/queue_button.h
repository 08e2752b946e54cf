#pragma once

#include <string>
#include <vector>

#include "foundation/json/class_info.h"
#include "framework/menus/menus.h"
#include "framework/online/line/game_server.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace framework::menus {

// The button to stop waiting for a match, shown while the game server has the user in a queue.
class LeaveQueueButton final : public Component {
 public:
  Ref<SceneObject> button;

  void LeaveQueues();

  RECORD(LeaveQueueButton);

 private:
  void onStart() override;
  void onDestroy() override { listening.clear(); }
  void ask() const;
  void leave(const std::string& queue);

  Ref<GameServer> server;
  std::vector<std::string> queues;
  std::vector<Subscription> listening;
};

}  // namespace framework::menus
