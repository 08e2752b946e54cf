#pragma once

#include "foundation/commands/execute_enumerator.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"

namespace foundation {

// The service that runs commands side by side. It lives on an object that is never deactivated, or all of them end.
class CommandExecutor : public Component {
 public:
  bool LogExecutions = false;

  // Runs the command; its first step happens inside this call. Steps may wait for the answer.
  RoutineHandle Execute(CommandPtr command);

  // The services' own executor. There must be one.
  static CommandExecutor& Get();

  // What waits to be run, and what is running, in one text for those who look for what hangs.
  static std::string GetPendingCommands();
  static std::string GetExecutingCommands();

  RECORD(CommandExecutor);
};

}  // namespace foundation
