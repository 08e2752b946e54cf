#pragma once

#include "foundation/commands/command.h"
#include "framework/menus/menus.h"

namespace framework::menus {

// Ends the program, which then removes all that it has ever kept on this device: the next start is a first start.
class CleanupInstall final : public Command {
 private:
  Steps<Wait> execute() override;
};

}  // namespace framework::menus
