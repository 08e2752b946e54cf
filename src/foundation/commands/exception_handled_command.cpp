/*
 * Turns an exception of the wrapped steps into a failed status.
 */
#include "foundation/commands/exception_handled_command.h"

#include "runtime/log.h"

namespace foundation {

Steps<Wait> ExceptionHandledCommand::execute() try {
  co_yield Each(StepsOf(command));
  status = StatusOf(command);
} catch (...) {
  // The exception_ptr converts to an ErrorInfo with code UNEXPECTED_EXCEPTION.
  status = std::current_exception();
  LogException(status.Exception);
}

}  // namespace foundation
