#pragma once

#include "client/ui/views/managed_data.h"
#include "framework/menus/menus.h"
#include "framework/ui/dialogs/dialog_renderer.h"
#include "platform/scene/scene_event.h"

namespace framework::menus {

// On a dialog that is of no use without a network, beside a ManagedDataProvider: tells the person when that goes, once
// each time that the dialog shows.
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
