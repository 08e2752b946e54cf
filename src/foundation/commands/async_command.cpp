/*
 * Hands the command to the CommandExecutor and drops the returned handle, so nothing here waits
 * for it.
 */
#include "foundation/commands/async_command.h"

#include "foundation/commands/command_util.h"

namespace foundation {

Steps<Wait> AsyncCommand::execute() {
  Execute(command);
  co_return;
}

}  // namespace foundation
