#pragma once

#include "foundation/commands/decorators.h"
#include "framework/menus/menus.h"
#include "platform/animation/animator.h"

// Small signs that the program is busy, and that leave the screen usable. What has to be waited for gets a spinner:
// see WaitingForServer(), and below.

namespace framework::menus {

// The service that has them. Each sign shows while its animator's "Visible" is set.
class BusyIcons final : public Component {
 public:
  Ref<Animator> spinner, connectivity, diskAccess;

  RECORD(BusyIcons);
};

// Each runs steps under one of them, and where the scene has none, without it. The status is that of the steps.
FailableDecorator WithSmallSpinner();
FailableDecorator WithConnectivityIcon();
// Long enough to be seen: three seconds at least.
FailableDecorator WithDiskAccessIcon();

// As WaitingForServer(), but the user may give up, which counts as running out of time.
FailableDecorator WaitingForGameServer();

}  // namespace framework::menus
