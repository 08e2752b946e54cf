/*
 * Runs the steps in list order, each to its end before the next.
 */
#include "foundation/commands/execute_serial.h"

#include "foundation/commands/execute_enumerator.h"
#include "foundation/util/text.h"

namespace foundation {

Steps<Wait> ExecuteSerial::execute() {
  for (std::size_t at = 0; at < commands.size(); ++at) {
    // A null entry throws only when its turn comes, after the earlier ones have run.
    const RoutinePtr command = Required(commands[at]);
    co_yield Each(StepsOf(command));
  }
}

std::string ExecuteSerial::ToString() const { return "ExecuteSerial: (" + JoinString(commands, ", ") + ")"; }

}  // namespace foundation
