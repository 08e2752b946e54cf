/*
 * Steps nested routines on its own stack, so that an exception at any depth is caught in one
 * place.
 */
#include "foundation/commands/safe_enumerator.h"

#include <vector>

#include "foundation/commands/execute_enumerator.h"

namespace foundation {

Steps<Wait> SafeEnumerator::execute() {
  std::vector<RoutinePtr> running{AsCommand(context)};
  std::exception_ptr thrown;
  while (!running.empty() && !thrown) {
    const RoutinePtr innermost = running.back();
    bool goesOn = false;
    try {
      goesOn = innermost->Step();
    } catch (...) {
      thrown = std::current_exception();
    }
    // After an exception goesOn is still false, so nothing is yielded and the loop ends. A parent
    // steps again once its nested routine is popped.
    if (!goesOn)
      running.pop_back();
    else if (const RoutinePtr nested = innermost->Current().Nested())
      running.push_back(AsCommand(nested));
    else
      co_yield innermost->Current();
  }
  callback(thrown);
}

}  // namespace foundation
