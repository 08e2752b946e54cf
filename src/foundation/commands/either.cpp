#include "foundation/commands/either.h"

namespace foundation {

// The functions are moved into the coroutine frame, so that they live longer than the steps that they return. The steps
// may need them, for example the captures of a lambda.
Steps<Wait> FailableEither::run(Generator ifSucceeded, Generator ifFailed) {
  co_yield Each(StepsOf(command));
  const FailablePtr next = command->Status().Succeeded() ? ifSucceeded() : ifFailed();
  co_yield Each(StepsOf(next));
  status = next->Status();
}

}  // namespace foundation
