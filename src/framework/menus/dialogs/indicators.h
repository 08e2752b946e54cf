#pragma once

#include "foundation/commands/decorators.h"
#include "framework/menus/menus.h"
#include "platform/animation/animator.h"

// Small icons that show that the program is busy, and that leave the screen usable. If the user has to wait, use
// WaitingForServer() or WaitingForGameServer() instead.

namespace framework::menus {

// The service that has the icons. Each is visible while its animator's parameter "Visible" is true.
class BusyIcons final : public Component {
 public:
  Ref<Animator> spinner, connectivity, diskAccess;

  RECORD(BusyIcons);
};

// Each of these decorators shows an icon while the decorated steps run. If the scene has no BusyIcons, the steps run
// without an icon. The result has the status of the steps.
FailableDecorator WithSmallSpinner();
FailableDecorator WithConnectivityIcon();
// Shows the icon for at least three seconds, so that it can be noticed.
FailableDecorator WithDiskAccessIcon();

// Interrupts the steps after a time limit. A dialog lets the user stop waiting earlier, which counts as running out of
// time.
FailableDecorator WaitingForGameServer();

}  // namespace framework::menus
