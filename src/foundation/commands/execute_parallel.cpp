/*
 * Starts the commands through Execute(), spaced out if asked, and then checks them frame by frame
 * until all have completed.
 */
#include "foundation/commands/execute_parallel.h"

#include "foundation/commands/command_util.h"
#include "foundation/util/text.h"

namespace foundation {

ExecuteParallel::ExecuteParallel(Commands commands, double staggerTime)
    : ExecuteParallel([commands = std::move(commands)] { return commands; }, staggerTime) {}

ExecuteParallel::ExecuteParallel(std::function<Commands()> makeCommands, double staggerTime)
    : makeCommands(std::move(makeCommands)), staggerTime(staggerTime) {}

Steps<Wait> ExecuteParallel::execute() {
  commands = makeCommands();
  for (std::size_t at = 0; at < commands.size(); ++at) {
    // With a staggerTime of 0.5, three commands start after about 0, 0.5 and 1 seconds.
    if (at > 0 && staggerTime > 0) co_yield Seconds{staggerTime};
    Execute(commands[at]);
  }
  // Waiting in list order takes no longer than the slowest command, because the others run on
  // meanwhile.
  for (std::size_t at = 0; at < commands.size(); ++at)
    while (!commands[at]->Completed()) co_yield NextFrame{};
}

std::string ExecuteParallel::ToString() const {
  return "ExecuteParallel: " + (Started() ? JoinString(commands, ", ") : "Not yet executing.");
}

}  // namespace foundation
