#pragma once

#include "foundation/commands/command.h"

// Commands that only wait, for those who need a command: `AsCommand(Until{loaded}) | InterruptAfter(10)`. Inside steps,
// `co_yield Until{loaded}` does. What they wait for may be over already: then they end in their first step.
namespace foundation {

CommandPtr AsCommand(Until until);
CommandPtr AsCommand(While during);
CommandPtr AsCommand(RealSeconds time);

// Waits until another command has completed, whoever runs it.
CommandPtr WaitFor(CommandPtr awaited);

}  // namespace foundation
