#pragma once

#include "foundation/commands/command.h"

// Commands that only wait, for code that needs a command: `AsCommand(Until{loaded}) | InterruptAfter(10)`. Inside a
// coroutine, `co_yield Until{loaded}` is enough. If there is nothing left to wait for, they end in their first step.
namespace foundation {

CommandPtr AsCommand(Until until);
CommandPtr AsCommand(While during);
CommandPtr AsCommand(RealSeconds time);

// Waits until another command has completed, whoever runs it.
CommandPtr WaitFor(CommandPtr awaited);

}  // namespace foundation
