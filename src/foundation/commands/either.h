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
  Steps<Wait> execute() override { return run(std::move(trueCommand), std::move(falseCommand)); }

 private:
  Steps<Wait> run(Generator ifSucceeded, Generator ifFailed);

  FailablePtr command;
  Generator trueCommand;
  Generator falseCommand;
  ErrorInfo status;
};

// Runs steps, then one of two others, made at that moment: `decision` says which. T is any kind of routine. None, for
// the first or for what follows, is nothing to run.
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
  // The steps that follow may use the function that made them, a lambda for example. So the functions move into the
  // frame of the body: it drops the steps first, and all of it goes when the body ends.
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
