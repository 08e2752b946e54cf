#pragma once

#include <functional>
#include <vector>

#include "foundation/commands/command.h"

namespace foundation {

// Runs commands side by side and waits until all have completed. A command that throws counts as completed. The
// CommandExecutor runs each command independently. So if the ExecuteParallel is stopped, the commands that it has
// started continue.
class ExecuteParallel : public Command {
 public:
  using Commands = std::vector<CommandPtr>;

  // If `staggerTime` is above 0, each command starts this many seconds of game time after the one before it. Otherwise,
  // all start in the first step, in order.
  explicit ExecuteParallel(Commands commands, double staggerTime = 0);
  // Calls `makeCommands` in the first step.
  explicit ExecuteParallel(std::function<Commands()> makeCommands, double staggerTime = 0);
  std::string ToString() const override;

 protected:
  Steps<Wait> execute() override;

 private:
  std::function<Commands()> makeCommands;
  double staggerTime;
  Commands commands;
};

}  // namespace foundation
