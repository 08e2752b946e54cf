#pragma once

#include "client/ui/views/managed_data.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/scene/scene_event.h"

namespace framework::menus {

// Belongs on a dialog that is useless without a network, and that has a ManagedDataProvider. Tells the user when there
// is no network, once each time that the dialog is shown.
class NetworkObserver final : public ManagedDataObserver<DialogRendererViewModel> {
 public:
  SceneEvent<> OnDisconnect;

  RECORD(NetworkObserver);

 private:
  void dirtyUpdate() override;
  Steps<Wait> monitorNetwork();

  bool wasShowing = false;
  RoutineHandle networkMonitor;
};

}  // namespace framework::menus
