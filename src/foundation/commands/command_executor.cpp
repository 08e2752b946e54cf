/*
 * Starts commands as routines of this component, and formats lists of unfinished commands. The
 * lists come from the CommandRegistry, so they also contain commands that the CommandQueue or
 * another command runs.
 */
#include "foundation/commands/command_executor.h"

#include <algorithm>

#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "runtime/log.h"

namespace foundation {
namespace {

std::string listCommands(std::string text, const std::vector<CommandPtr>& commands) {
  if (commands.empty()) return text + "Empty";
  std::vector<std::string> names;
  for (const CommandPtr& command : commands) names.push_back(command->ToString());
  // The registry returns the newest first. Sorting by text puts equal names side by side.
  std::ranges::sort(names);
  for (const std::string& name : names) text += "\n\n" + name;
  return text;
}

}  // namespace

RoutineHandle CommandExecutor::Execute(CommandPtr command) {
  // This has to come before the next line, which moves the pointer away.
  if (LogExecutions) LogInfo("Executing: {}", command->ToString());
  return Start(std::move(command));
}

CommandExecutor& CommandExecutor::Get() { return Finder::FindOrThrow<CommandExecutor>(); }

std::string CommandExecutor::GetPendingCommands() {
  return listCommands("Pending Commands:", CommandRegistry::GetPendingCommands());
}

std::string CommandExecutor::GetExecutingCommands() {
  return listCommands("Running Commands:", CommandRegistry::GetRunningCommands());
}

DESCRIBE_RECORD(CommandExecutor, void, MEMBER(LogExecutions, "LogExecutions"))

}  // namespace foundation
