/*
 * Wraps plain routines as commands and passes existing commands through.
 */
#include "foundation/commands/execute_enumerator.h"

namespace foundation {

ExecuteEnumerator::ExecuteEnumerator(RoutinePtr context) : context(Required(std::move(context))) {}

std::string ExecuteEnumerator::ToString() const {
  // execute() moves the routine out of context, so a command that has started describes its
  // current wait instead.
  return "ExecuteEnumerator for: " + (context ? context->ToString() : Current().ToString());
}

CommandPtr AsCommand(RoutinePtr routine) {
  if (CommandPtr command = std::dynamic_pointer_cast<Command>(routine)) return command;
  return std::make_shared<ExecuteEnumerator>(std::move(routine));
}

}  // namespace foundation
