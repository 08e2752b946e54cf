#pragma once

#include "foundation/commands/failable.h"

namespace foundation {

// Work that others can stop.
class IInterruptable {
 public:
  virtual ~IInterruptable() = default;
  virtual void Interrupt() = 0;
  virtual bool Interrupted() const = 0;
};

// Runs other steps until they end or Interrupt() is called. The status is GENERIC_INTERRUPTION if the command was
// interrupted before its end, else that of the steps.
class InterruptableCommand : public IFailable, public IInterruptable {
 public:
  explicit InterruptableCommand(RoutinePtr interruptable);

  // Completes the command and the steps in it at once. On a command that has completed it does nothing.
  void Interrupt() override;
  bool Interrupted() const override { return interrupted; }

  ErrorInfo Status() const override;
  std::string ToString() const override { return "[Interruptable] " + interruptable->ToString(); }

 protected:
  Steps<Wait> execute() override { return StepsOf(interruptable); }

 private:
  CommandPtr interruptable;
  bool interrupted = false;
};

}  // namespace foundation
