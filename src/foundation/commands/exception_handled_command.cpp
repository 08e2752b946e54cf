#include "foundation/commands/exception_handled_command.h"

#include "runtime/log.h"

namespace foundation {

Steps<Wait> ExceptionHandledCommand::execute() {
  while (step()) co_yield command->Current();
  if (status.Succeeded()) status = StatusOf(command);
}

bool ExceptionHandledCommand::step() {
  try {
    return command->Step();
  } catch (...) {
    status = std::current_exception();
    LogException(status.Exception);
    return false;
  }
}

}  // namespace foundation
