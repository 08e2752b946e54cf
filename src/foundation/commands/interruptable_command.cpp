/*
 * Ends a command early by marking it completed, and reports this in the status.
 */
#include "foundation/commands/interruptable_command.h"

#include "foundation/commands/execute_enumerator.h"

namespace foundation {

InterruptableCommand::InterruptableCommand(RoutinePtr interruptable)
    : interruptable(AsCommand(std::move(interruptable))) {}

void InterruptableCommand::Interrupt() {
  // Without this check, a late call would replace the status of steps that had ended normally.
  if (Completed()) return;
  interrupted = true;
  MarkCompleted();
}

ErrorInfo InterruptableCommand::Status() const {
  return interrupted ? CoreErrors::GENERIC_INTERRUPTION : StatusOf(interruptable);
}

}  // namespace foundation
