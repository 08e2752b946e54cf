#pragma once

#include "foundation/commands/command.h"

namespace foundation {

// Makes a command of other steps, which run inside its own.
class ExecuteEnumerator : public Command {
 public:
  explicit ExecuteEnumerator(RoutinePtr context);
  std::string ToString() const override;

 protected:
  Steps<Wait> execute() override;

 private:
  RoutinePtr context;
};

// The command itself, or a new one around other steps.
CommandPtr AsCommand(RoutinePtr routine);
inline CommandPtr AsCommand(Steps<Wait> steps) { return AsCommand(AsRoutine(std::move(steps))); }

}  // namespace foundation
