#pragma once

#include <stdexcept>

#include "foundation/commands/command.h"

namespace foundation {

// Turns any routine into a command. The command runs the steps of the routine.
class ExecuteEnumerator : public Command {
 public:
  explicit ExecuteEnumerator(RoutinePtr context);
  std::string ToString() const override;

 protected:
  Steps<Wait> execute() override { return StepsOf(std::move(context)); }

 private:
  RoutinePtr context;
};

// Returns the steps, or throws if they are null.
template <class T>
std::shared_ptr<T> Required(std::shared_ptr<T> steps) {
  if (!steps) throw std::invalid_argument("There are no steps to run");
  return steps;
}

// Returns the routine itself if it is a command, or else a new command that runs it.
CommandPtr AsCommand(RoutinePtr routine);
inline CommandPtr AsCommand(Steps<Wait> steps) { return AsCommand(AsRoutine(std::move(steps))); }

}  // namespace foundation
