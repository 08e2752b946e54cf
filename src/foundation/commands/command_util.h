#pragma once

#include "foundation/commands/execute_enumerator.h"

// Functions that run commands.
namespace foundation {

// Runs the command on the CommandExecutor, side by side with all others. Its first step happens inside this call. A
// coroutine can yield the returned handle to wait for the command.
RoutineHandle Execute(CommandPtr command);
inline RoutineHandle Execute(Steps<Wait> steps) { return Execute(AsCommand(std::move(steps))); }

// Runs the command on the CommandQueue, after all commands that were enqueued before.
void Enqueue(CommandPtr command);
inline void Enqueue(Steps<Wait> steps) { Enqueue(AsCommand(std::move(steps))); }

}  // namespace foundation
