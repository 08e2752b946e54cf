#include "foundation/commands/exception_handled_command.h"

#include "runtime/log.h"

namespace foundation {

Steps<Wait> ExceptionHandledCommand::execute() {
  while (step()) co_yield command->Current();
  if (status.Failed()) co_return;
  if (const auto failable = std::dynamic_pointer_cast<IFailable>(command)) status = failable->Status();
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
