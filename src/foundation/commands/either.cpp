#include "foundation/commands/either.h"

namespace foundation {

Steps<Wait> FailableEither::execute() {
  while (command->Step()) co_yield command->Current();
  const FailablePtr next = command->Status().Succeeded() ? trueCommand() : falseCommand();
  while (next->Step()) co_yield next->Current();
  status = next->Status();
}

}  // namespace foundation
