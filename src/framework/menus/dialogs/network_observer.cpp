/*
 * Watches the network while its dialog is showing. dirtyUpdate() starts the monitor when the
 * dialog appears and stops it when the dialog goes.
 */
#include "framework/menus/dialogs/network_observer.h"

#include <utility>

#include "client/shell/service/server_flows.h"
#include "foundation/commands/command_util.h"
#include "platform/device/device.h"
#include "platform/scene/scene_json.h"

namespace framework::menus {

void NetworkObserver::dirtyUpdate() {
  // std::exchange stores the new state and returns the old one. If they are equal, the update had
  // another cause, and a running monitor must not be restarted.
  if (std::exchange(wasShowing, Model()->IsShowing()) == Model()->IsShowing()) return;
  networkMonitor.Stop();
  if (wasShowing) networkMonitor = Start(monitorNetwork());
}

// Ends after the first loss, so the message comes at most once for each start.
Steps<Wait> NetworkObserver::monitorNetwork() {
  // Asking the system takes too long to do it in each frame.
  while (Device::Main().Network() != Reachability::None) co_yield RealSeconds{0.25};
  Execute(ShowMessage("rankedselect.errors.connectfailed"));
  OnDisconnect.Raise();
}

DESCRIBE_RECORD(NetworkObserver, void, MEMBER(OnDisconnect, "onDisconnect"))

}  // namespace framework::menus
