/*
 * Builds the decorators that need no template. Most of them wrap the incoming steps in a command
 * and pass it to one of the coroutines below, whose steps become the body of the new command. Some
 * coroutines start the command on the CommandExecutor and poll Completed(), while others run it
 * within their own steps. Since such a body carries no status, withStatusOf() attaches that of the
 * inner command where the result must be failable.
 */
#include "foundation/commands/decorators.h"

#include "foundation/commands/animator.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/exception_handled_command.h"
#include "foundation/commands/execute_parallel.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/scene_object.h"

namespace foundation {
namespace {

using InterruptablePtr = std::shared_ptr<InterruptableCommand>;

InterruptablePtr asInterruptable(RoutinePtr steps) {
  // An existing InterruptableCommand is used as it is, so code that already holds it and
  // InterruptAfter() act on the same object.
  if (auto interruptable = std::dynamic_pointer_cast<InterruptableCommand>(steps)) return interruptable;
  return std::make_shared<InterruptableCommand>(std::move(steps));
}

// Returns a command that runs `steps`, but has the status of `command`.
FailablePtr withStatusOf(RoutinePtr command, Steps<Wait> steps) {
  // The lambda shares ownership of `command`, because the status is read from it on demand,
  // possibly long after the steps have ended.
  return std::move(steps) | Validate([command = std::move(command)](const auto&) { return StatusOf(command); });
}

Steps<Wait> delay(CommandPtr command, double seconds) {
  // The command is untouched during this wait. StepsOf() is called only afterwards, so if these
  // steps are destroyed earlier, the command is neither started nor marked as completed.
  co_yield Seconds{seconds};
  co_yield Each(StepsOf(command));
}

// The next three functions don't run the command as a part of their own steps, but beside them. So they can check it
// every frame, even while the command waits.

Steps<Wait> interruptAfter(InterruptablePtr command, double seconds) {
  // The first step runs inside this call. If it also ends the command, the loop below is skipped
  // and no frame is lost.
  Execute(command);
  const double end = Clock::Main().UnscaledTime() + seconds;
  while (!command->Completed() && Clock::Main().UnscaledTime() < end) co_yield NextFrame{};
  // This is also reached when the command has ended in time, so Interrupt() has to accept a
  // completed command.
  command->Interrupt();
}

Steps<Wait> interruptOnAction(InterruptablePtr command, std::function<bool()> shouldInterrupt) {
  Execute(command);
  while (!command->Completed()) {
    co_yield NextFrame{};
    if (shouldInterrupt()) command->Interrupt();
  }
}

Steps<Wait> warnAfter(CommandPtr command, double seconds, std::string message, bool asError) {
  Execute(command);
  const double end = Clock::Main().UnscaledTime() + seconds;
  while (!command->Completed() && Clock::Main().UnscaledTime() < end) co_yield NextFrame{};
  // The loop above ends for either of two reasons, so this check is needed. With a limit of 5
  // seconds, a command that ends after 3 logs nothing. One that takes 8 logs once at about 5, and
  // the loop below then waits for its end, so that whatever follows doesn't begin early.
  if (!command->Completed()) WriteLog(asError ? LogKind::Error : LogKind::Warning, message);
  while (!command->Completed()) co_yield NextFrame{};
}

Steps<Wait> activateDuring(CommandPtr command, Ref<SceneObject> spinner, double after) {
  const double start = Clock::Main().Time();
  while (command->Step()) {
    // The time is checked only after a step. If `after` is 2 and the command steps at 0, 1.5 and 4
    // seconds, the object appears at 4, provided that the command goes on.
    if (spinner && !spinner->ActiveSelf() && Clock::Main().Time() - start > after) spinner->SetActive(true);
    co_yield command->Current();
  }
  if (spinner) spinner->SetActive(false);
}

Steps<Wait> animateDuring(CommandPtr command, Ref<IAnimator> animator, std::string parameter, bool state,
                          int minDuration) {
  if (animator) animator->SetBool(parameter, state);
  const double start = Clock::Main().Time();
  co_yield Each(StepsOf(command));
  // If the steps began at 10 with a `minDuration` of 3 and ended at 11.2, 1.8 seconds are left. If
  // they ended at 14, the result is -1 and there is no wait.
  const double left = start + minDuration - Clock::Main().Time();
  if (left > 0) co_yield Seconds{left};
  if (animator) animator->SetBool(parameter, !state);
}

}  // namespace

CommandDecorator ThenLog(std::string message, bool loggingEnabled) {
  return {[message = std::move(message), loggingEnabled](RoutinePtr steps) {
    return loggingEnabled ? std::move(steps) | Then([message] { LogInfo(message); }) : AsCommand(std::move(steps));
  }};
}

Decorator<std::function<FailablePtr(FailablePtr)>> ThenMaybeLog(std::string message, bool loggingEnabled) {
  return {[message = std::move(message), loggingEnabled](FailablePtr command) {
    if (!loggingEnabled) return command;
    // ThenLog() returns a plain command without a status, so Validate() adds one that reads the
    // original command.
    return command | ThenLog(message) | Validate([command](const auto&) { return command->Status(); });
  }};
}

FailableDecorator WithExceptionHandling() {
  return {[](RoutinePtr steps) { return std::make_shared<ExceptionHandledCommand>(std::move(steps)); }};
}

FailableDecorator OrHandleError(std::shared_ptr<IHandleErrorInfo> handler) {
  return OrElse([handler = std::move(handler)](const ErrorInfo& error) { handler->Handle(error); });
}

CommandPtr Parallel(std::vector<CommandPtr> commands, double staggerTime) {
  return std::make_shared<ExecuteParallel>(std::move(commands), staggerTime);
}

CommandDecorator DelayFor(double seconds) {
  return {[seconds](RoutinePtr steps) {
    const CommandPtr command = AsCommand(std::move(steps));
    // Without a positive delay the command is returned unwrapped, so it doesn't lose a frame.
    return seconds > 0 ? AsCommand(delay(command, seconds)) : command;
  }};
}

Decorator<std::function<InterruptablePtr(RoutinePtr)>> WithInterrupt() {
  return {[](RoutinePtr steps) { return std::make_shared<InterruptableCommand>(std::move(steps)); }};
}

FailableDecorator InterruptAfter(double seconds) {
  return {[seconds](RoutinePtr steps) {
    const InterruptablePtr command = asInterruptable(std::move(steps));
    return withStatusOf(command, interruptAfter(command, seconds));
  }};
}

FailableDecorator WithInterruptOnAction(std::function<bool()> shouldInterrupt) {
  return {[shouldInterrupt = std::move(shouldInterrupt)](RoutinePtr steps) {
    const auto command = std::make_shared<InterruptableCommand>(std::move(steps));
    return withStatusOf(command, interruptOnAction(command, shouldInterrupt));
  }};
}

CommandDecorator WarningAfter(double seconds, std::string message, bool asError) {
  // The inner AsCommand() provides the Completed() that warnAfter() polls. The result has no
  // status, so decorators that depend on success or failure belong before this one.
  return {[=](RoutinePtr steps) { return AsCommand(warnAfter(AsCommand(steps), seconds, message, asError)); }};
}

CommandDecorator WithActivatedObject(Ref<SceneObject> spinner, double after) {
  return {[=](RoutinePtr steps) { return AsCommand(activateDuring(AsCommand(steps), spinner, after)); }};
}

FailableDecorator WithAnimationParameter(Ref<IAnimator> animator, std::string parameter, bool state, int minDuration) {
  return {[=](RoutinePtr steps) {
    const CommandPtr command = AsCommand(steps);
    return withStatusOf(command, animateDuring(command, animator, parameter, state, minDuration));
  }};
}

}  // namespace foundation
