/*
 * Wraps conditions and durations in commands that run as coroutines. Until and While share one
 * class and differ only in the result that ends the wait. WaitFor() is an Until that asks the
 * other command whether it has completed, and never starts it.
 */
#include "foundation/commands/wait_command.h"

#include "foundation/commands/type_tree.h"
#include "foundation/util/text.h"
#include "runtime/clock.h"

namespace foundation {
namespace {

class ConditionCommand : public Command {
 public:
  ConditionCommand(std::string name, std::function<bool()> condition, bool awaited)
      : name(std::move(name)), condition(std::move(condition)), awaited(awaited) {}
  // Returns a text that names the function in which the condition was written.
  std::string ToString() const override { return name + ": " + GetTypeTree(condition.target_type()); }

 private:
  // The condition is tested before the first yield, so a wait that is already over yields nothing.
  Steps<Wait> execute() override {
    while (condition() != awaited) co_yield NextFrame{};
  }

  std::string name;
  std::function<bool()> condition;
  bool awaited;
};

class TimeCommand : public Command {
 public:
  explicit TimeCommand(double seconds) : seconds(seconds) {}
  // Returns a text that says how many seconds are left.
  std::string ToString() const override {
    // Until execute() sets the start time, nothing counts as passed and the full duration is
    // shown. For 5 seconds started at time 100, the text shows 3 at time 102.
    const double passed = Started() ? Clock::Main().UnscaledTime() - start : 0;
    return "Wait : " + TextOf(seconds - passed);
  }

 private:
  Steps<Wait> execute() override {
    start = Clock::Main().UnscaledTime();
    if (seconds > 0) co_yield RealSeconds{seconds};
  }

  double seconds;
  double start = 0;
};

}  // namespace

CommandPtr AsCommand(Until until) {
  return std::make_shared<ConditionCommand>("Until", std::move(until.condition), true);
}

CommandPtr AsCommand(While during) {
  return std::make_shared<ConditionCommand>("While", std::move(during.condition), false);
}

CommandPtr AsCommand(RealSeconds time) { return std::make_shared<TimeCommand>(time.duration); }

CommandPtr WaitFor(CommandPtr awaited) {
  return AsCommand(Until{[awaited = std::move(awaited)] { return awaited->Completed(); }});
}

}  // namespace foundation
