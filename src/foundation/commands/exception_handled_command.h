#pragma once

#include "foundation/commands/execute_enumerator.h"
#include "foundation/commands/failable.h"

namespace foundation {

// Runs other steps. If they throw an exception, the exception is logged, and the status of this command is a failure.
// Otherwise, this command has the same status as the steps, or success if the steps aren't an IFailable. Exceptions of
// routines that the steps yield aren't caught, because the loop runs these routines itself.
class ExceptionHandledCommand : public IFailable {
 public:
  explicit ExceptionHandledCommand(RoutinePtr command) : command(AsCommand(std::move(command))) {}
  ErrorInfo Status() const override { return status; }
  std::string ToString() const override { return "[ExceptionHandledCommand:" + command->ToString() + "]"; }

 protected:
  Steps<Wait> execute() override;

 private:
  CommandPtr command;
  ErrorInfo status;
};

}  // namespace foundation
