#pragma once

#include <functional>

#include "foundation/commands/failable.h"

namespace foundation {

// Runs a command, then one of two others, depending on whether the first one succeeded. The second command is only
// created after the first one has ended. The status is success until the second command has ended, and then that of the
// second command. Exceptions aren't caught.
class FailableEither : public IFailable {
 public:
  using Generator = std::function<FailablePtr()>;

  FailableEither(FailablePtr command, Generator trueCommand, Generator falseCommand)
      : command(std::move(command)), trueCommand(std::move(trueCommand)), falseCommand(std::move(falseCommand)) {}
  ErrorInfo Status() const override { return status; }
  std::string ToString() const override { return "FailableEither: " + command->ToString(); }

 protected:
  Steps<Wait> execute() override { return run(std::move(trueCommand), std::move(falseCommand)); }

 private:
  Steps<Wait> run(Generator ifSucceeded, Generator ifFailed);

  FailablePtr command;
  Generator trueCommand;
  Generator falseCommand;
  ErrorInfo status;
};

// Runs `command`. Then runs the routine that `trueCommand` returns, if `decision` returns true, or else the routine
// that `falseCommand` returns. A routine that is nullptr is skipped.
template <class T>
class Either : public Command {
 public:
  using Decision = std::function<bool(const std::shared_ptr<T>&)>;
  using Generator = std::function<RoutinePtr(const std::shared_ptr<T>&)>;

  Either(std::shared_ptr<T> command, Decision decision, Generator trueCommand, Generator falseCommand)
      : command(std::move(command)),
        decision(std::move(decision)),
        trueCommand(std::move(trueCommand)),
        falseCommand(std::move(falseCommand)) {}

 protected:
  Steps<Wait> execute() override {
    return run(std::move(command), std::move(decision), std::move(trueCommand), std::move(falseCommand));
  }

 private:
  // `ifTrue` and `ifFalse` return the steps that run after `first`. These steps may use the captures of the function
  // that has returned them, so the functions must exist until the steps have ended. Therefore they are parameters of
  // this coroutine, which live as long as the coroutine does.
  static Steps<Wait> run(std::shared_ptr<T> first, Decision decide, Generator ifTrue, Generator ifFalse) {
    co_yield Each(StepsOf(first));
    const RoutinePtr next = decide(first) ? ifTrue(first) : ifFalse(first);
    co_yield Each(StepsOf(next));
  }

  std::shared_ptr<T> command;
  Decision decision;
  Generator trueCommand;
  Generator falseCommand;
};

}  // namespace foundation
