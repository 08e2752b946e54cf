#pragma once

#include "foundation/commands/command.h"

namespace foundation {

// A command that ends at once, for functions that must return a command but have nothing to do.
class Noop : public Command {
 protected:
  Steps<Wait> execute() override { co_return; }
};

}  // namespace foundation
