#pragma once

#include "foundation/commands/command.h"

namespace foundation {

// Ends at once: for those who must answer a command and have nothing to do.
class Noop : public Command {
 protected:
  Steps<Wait> execute() override { co_return; }
};

}  // namespace foundation
