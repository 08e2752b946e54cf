#include "foundation/commands/either.h"

namespace foundation {

// The functions are in the frame for the same reason as those of Either.
Steps<Wait> FailableEither::run(Generator ifSucceeded, Generator ifFailed) {
  co_yield Each(StepsOf(command));
  const FailablePtr next = command->Status().Succeeded() ? ifSucceeded() : ifFailed();
  co_yield Each(StepsOf(next));
  status = next->Status();
}

}  // namespace foundation
