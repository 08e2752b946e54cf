#pragma once

#include <functional>

#include "foundation/commands/failable.h"

namespace foundation {

// Runs a command, then one of two others, made at that moment: which one depends on how the first ended. Its status is
// that of the second, and success until that has ended. It catches nothing.
class FailableEither : public IFailable {
 public:
  using Generator = std::function<FailablePtr()>;

  FailableEither(FailablePtr command, Generator trueCommand, Generator falseCommand)
      : command(std::move(command)), trueCommand(std::move(trueCommand)), falseCommand(std::move(falseCommand)) {}
  ErrorInfo Status() const override { return status; }
  std::string ToString() const override { return "FailableEither: " + command->ToString(); }

 protected:
  Steps<Wait> execute() override;

 private:
  FailablePtr command;
  Generator trueCommand;
  Generator falseCommand;
  ErrorInfo status;
};

// Runs steps, then one of two others, made at that moment: `decision` says which. T is any kind of routine.
template <class T>
class Either : public Command {
 public:
  using Generator = std::function<RoutinePtr(const std::shared_ptr<T>&)>;

  Either(std::shared_ptr<T> command, std::function<bool(const std::shared_ptr<T>&)> decision, Generator trueCommand,
         Generator falseCommand)
      : command(std::move(command)),
        decision(std::move(decision)),
        trueCommand(std::move(trueCommand)),
        falseCommand(std::move(falseCommand)) {}

 protected:
  Steps<Wait> execute() override {
    while (command->Step()) co_yield command->Current();
    const RoutinePtr next = decision(command) ? trueCommand(command) : falseCommand(command);
    while (next->Step()) co_yield next->Current();
  }

 private:
  std::shared_ptr<T> command;
  std::function<bool(const std::shared_ptr<T>&)> decision;
  Generator trueCommand;
  Generator falseCommand;
};

}  // namespace foundation
