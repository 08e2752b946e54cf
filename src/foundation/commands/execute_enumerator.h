#pragma once

#include <stdexcept>

#include "foundation/commands/command.h"

namespace foundation {

// Makes a command of other steps, which run inside its own.
class ExecuteEnumerator : public Command {
 public:
  explicit ExecuteEnumerator(RoutinePtr context);
  std::string ToString() const override;

 protected:
  Steps<Wait> execute() override { return StepsOf(std::move(context)); }

 private:
  RoutinePtr context;
};

// The steps, if there are any; throws when there are none.
template <class T>
std::shared_ptr<T> Required(std::shared_ptr<T> steps) {
  if (!steps) throw std::invalid_argument("There are no steps to run");
  return steps;
}

// The command itself, or a new one around other steps.
CommandPtr AsCommand(RoutinePtr routine);
inline CommandPtr AsCommand(Steps<Wait> steps) { return AsCommand(AsRoutine(std::move(steps))); }

}  // namespace foundation
