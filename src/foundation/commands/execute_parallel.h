#pragma once

#include <functional>
#include <vector>

#include "foundation/commands/command.h"

namespace foundation {

// Runs commands side by side and waits until all have completed. Each runs by itself on the services' executor: one
// that throws has completed, and those that were started go on when this command is stopped.
class ExecuteParallel : public Command {
 public:
  using Commands = std::vector<CommandPtr>;

  // With a `staggerTime`, in seconds of game time, each command starts that much after the one before it; without, all
  // start in the first step, in order.
  explicit ExecuteParallel(Commands commands, double staggerTime = 0);
  // The commands are made in the first step.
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
