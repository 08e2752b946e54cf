/*
 * Forwards to the two services, which are looked up again on each call. If the service is absent,
 * the call throws.
 */
#include "foundation/commands/command_util.h"

#include "foundation/commands/command_executor.h"
#include "foundation/commands/command_queue.h"
#include "foundation/commands/finder.h"

namespace foundation {

RoutineHandle Execute(CommandPtr command) { return CommandExecutor::Get().Execute(std::move(command)); }

void Enqueue(CommandPtr command) { Finder::FindOrThrow<CommandQueue>().Enqueue(std::move(command)); }

}  // namespace foundation
