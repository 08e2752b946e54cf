#pragma once

#include "foundation/commands/command.h"
#include "framework/menus/menus.h"

namespace framework::menus {

// Ends the program and deletes everything that it has ever stored on this device.
class CleanupInstall final : public Command {
 private:
  Steps<Wait> execute() override;
};

}  // namespace framework::menus
