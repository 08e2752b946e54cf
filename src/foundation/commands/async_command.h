#pragma once

#include "foundation/commands/command.h"

namespace foundation {

// Starts another command and ends at once, while the other one continues.
class AsyncCommand : public Command {
 public:
  explicit AsyncCommand(CommandPtr command) : command(std::move(command)) {}
  bool AsyncCompleted() const { return command->Completed(); }

 protected:
  Steps<Wait> execute() override;

 private:
  CommandPtr command;
};

}  // namespace foundation
