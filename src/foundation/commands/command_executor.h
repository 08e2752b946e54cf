#pragma once

#include "foundation/commands/execute_enumerator.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace foundation {

// The service that runs commands side by side. Never deactivate the object that has this component, because this would
// end all running commands.
class CommandExecutor : public Component {
 public:
  bool LogExecutions = false;

  // Runs the command. Its first step happens inside this call. A coroutine can yield the returned handle to wait for
  // it.
  RoutineHandle Execute(CommandPtr command);

  // Returns the executor that the whole program uses, or throws if there is none.
  static CommandExecutor& Get();

  // These functions list the commands that haven't started and those that are running, to find out which one hangs.
  static std::string GetPendingCommands();
  static std::string GetExecutingCommands();

  RECORD(CommandExecutor);
};

}  // namespace foundation
