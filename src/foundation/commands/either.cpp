#include "foundation/commands/either.h"

namespace foundation {

// The functions are in the frame for the same reason as those of Either.
Steps<Wait> FailableEither::run(Generator ifSucceeded, Generator ifFailed) {
  while (command->Step()) co_yield command->Current();
  const FailablePtr next = command->Status().Succeeded() ? ifSucceeded() : ifFailed();
  while (next->Step()) co_yield next->Current();
  status = next->Status();
}

}  // namespace foundation
