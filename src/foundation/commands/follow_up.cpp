/*
 * Builds a branch on the outcome of steps by handing an exception guard to FailableEither.
 */
#include "foundation/commands/follow_up.h"

#include "foundation/commands/either.h"
#include "foundation/commands/exception_handled_command.h"

namespace foundation {

FailablePtr GuardedEither(RoutinePtr steps, std::function<FailablePtr()> ifSucceeded,
                          std::function<FailablePtr(const ErrorInfo&)> ifFailed) {
  const auto guard = std::make_shared<ExceptionHandledCommand>(std::move(steps));
  // The lambda shares ownership of the guard and reads its status only when called, after the
  // guard has ended.
  return std::make_shared<FailableEither>(
      guard, std::move(ifSucceeded), [guard, ifFailed = std::move(ifFailed)] { return ifFailed(guard->Status()); });
}

}  // namespace foundation
