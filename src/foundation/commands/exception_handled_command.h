#pragma once

#include "foundation/commands/execute_enumerator.h"
#include "foundation/commands/failable.h"

namespace foundation {

// Turns what other steps throw into a failure, and logs it. Without an exception its status is theirs, if they have
// one, or success. It guards the steps themselves, and not the routines that they hand out: those run outside.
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
