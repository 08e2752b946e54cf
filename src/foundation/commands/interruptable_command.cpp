#include "foundation/commands/interruptable_command.h"

#include "foundation/commands/execute_enumerator.h"

namespace foundation {

InterruptableCommand::InterruptableCommand(RoutinePtr interruptable)
    : interruptable(AsCommand(std::move(interruptable))) {}

void InterruptableCommand::Interrupt() {
  if (Completed()) return;
  MarkCompleted();
  interrupted = true;
  if (const auto receiver = std::dynamic_pointer_cast<IReceivesInterrupt>(interruptable)) receiver->Interrupted();
}

ErrorInfo InterruptableCommand::Status() const {
  return interrupted ? CoreErrors::GENERIC_INTERRUPTION : StatusOf(interruptable);
}

Steps<Wait> InterruptableCommand::execute() {
  while (interruptable->Step()) co_yield interruptable->Current();
}

}  // namespace foundation
