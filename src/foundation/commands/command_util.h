#pragma once

#include "foundation/commands/execute_enumerator.h"

// CommandUtil: how everybody runs a command.
namespace foundation {

// Runs the command on the services' executor, beside all others. Its first step happens inside this call. Steps may
// wait for the answer.
RoutineHandle Execute(CommandPtr command);
inline RoutineHandle Execute(Steps<Wait> steps) { return Execute(AsCommand(std::move(steps))); }

// Runs the command on the services' queue, after all that were enqueued before.
void Enqueue(CommandPtr command);
inline void Enqueue(Steps<Wait> steps) { Enqueue(AsCommand(std::move(steps))); }

}  // namespace foundation
