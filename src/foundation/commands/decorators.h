#pragma once

#include <functional>
#include <string>
#include <vector>

#include "foundation/commands/async_command.h"
#include "foundation/commands/either.h"
#include "foundation/commands/fall_through_command.h"
#include "foundation/commands/follow_up.h"
#include "foundation/commands/interruptable_command.h"
#include "foundation/commands/validator.h"
#include "runtime/ref.h"

namespace runtime {
class SceneObject;
}

// Commands are combined with decorators, which are applied with `|`:
//
//   Execute(login                                                          // a command
//           | ThenMaybe([this](const auto& login) { remember(*login); })   // if the login succeeded
//           | ThenMaybe(loadNotifications())                               // if everything above succeeded
//           | InterruptAfter(30)                                           // limits all of the above to 30 seconds
//           | OrElse([this](const ErrorInfo& error) { show(error); })      // if anything above failed
//           | Then([this] { close(); }));                                  // in any case
//
// Each decorator returns a new command that contains everything to its left. The first decorator may follow a command,
// Steps<Wait>, or a wait that AsCommand() takes. Nothing runs until the new command does. Each part begins in the frame
// in which the part before it ends, or one frame later after a decorator such as InterruptAfter().
//
// In many decorators, such as Then(next), `next` is what runs afterwards: a command, Steps<Wait>, a wait, or a function
// that is called when its turn comes. The function either returns steps to run, or does something and returns void. It
// may take an argument: the command before it, or the ErrorInfo in OrElse(). It may be a lambda that is a coroutine,
// whose captures live as long as its steps.
//
// The new command keeps these functions until it has ended. So if a function captures a pointer to a command, that
// command lives at least as long.
//
// ThenMaybe(), OrElse(), OrHandleError() and WithExceptionHandling() log exceptions of the steps before them, and treat
// them as failures. InterruptAfter(), WithInterruptOnAction() and WarningAfter() only log exceptions. All other
// decorators let them through.
namespace foundation {

class IAnimator;

// Holds a function that turns the steps to the left of `|` into a new command. You can define your own decorators:
//
//   inline CommandDecorator WithCurtain() {
//     return {[](RoutinePtr steps) { return lowerCurtain() | Then(steps) | Then(raiseCurtain()); }};
//   }
template <class Decorate>
struct Decorator {
  Decorate decorate;

  template <Runnable Left>
  friend auto operator|(Left steps, const Decorator& decorator) {
    return decorator.decorate(AsPointer(std::move(steps)));
  }
};
using CommandDecorator = Decorator<std::function<CommandPtr(RoutinePtr)>>;
using FailableDecorator = Decorator<std::function<FailablePtr(RoutinePtr)>>;

// ---- One command after another, even if the first has failed. The result has no status. ----

// Runs the command. Then runs `next` if `either(command)` returns true, or else `otherwise`.
template <class Decision, class Next, class Other>
auto ThenEither(Decision either, Next next, Other otherwise) {
  return Decorator{[either, next = FollowUp(std::move(next)),
                    otherwise = FollowUp(std::move(otherwise))]<class T>(std::shared_ptr<T> command) -> CommandPtr {
    return std::make_shared<Either<T>>(std::move(command), either, next, otherwise);
  }};
}

// `command | Then(either, next)` runs the command. Then it runs `next` if `either(command)` returns true.
template <class Decision, class Next>
auto Then(Decision either, Next next) {
  return ThenEither(std::move(either), std::move(next), RoutinePtr());
}

// Runs the command before `|`, and then `next` in any case. If one of them is a null pointer, only the other one runs.
template <class Next>
auto Then(Next next) {
  return Then([](const auto&) { return true; }, std::move(next));
}

// Logs a message after the command, unless `loggingEnabled` is false. Unlike ThenLog(), ThenMaybeLog() keeps the status
// of the command.
CommandDecorator ThenLog(std::string message, bool loggingEnabled = true);
Decorator<std::function<FailablePtr(FailablePtr)>> ThenMaybeLog(std::string message, bool loggingEnabled = true);

// ---- Depending on success or failure ----

// Turns an exception of the steps before `|` into a failure: see ExceptionHandledCommand.
FailableDecorator WithExceptionHandling();

// `command | ThenMaybe(next)` runs the command and, if it succeeded, `next`. If `next` is a function, it gets the
// command.
//
// The result is a new command with a status. If `command` failed, the new command has the same status. Otherwise, it
// has the status of `next` or, if `next` is a function, of the steps that the function returns. Steps of a type without
// a status, such as CommandPtr, count as successful.
template <class Next>
auto ThenMaybe(Next next) {
  return Decorator{[next = FollowUp(std::move(next))]<class T>(std::shared_ptr<T> command) {
    return GuardedEither(
        command, [next, command]() mutable { return AsFailable(next(command)); },
        [](const ErrorInfo& error) { return std::make_shared<FallThroughCommand>(error); });
  }};
}

// `command | OrElse(next)` runs the command and, if it failed, `next`. If `next` is a function, it gets the ErrorInfo.
//
// The result is a new command with a status. This is success even if `command` failed, because `next` has handled the
// failure. But if `next` is a function that returns an IFailable, and `command` failed, the new command has the status
// of that IFailable.
template <class Next>
auto OrElse(Next next) {
  return FailableDecorator{[next = FollowUp(std::move(next))](RoutinePtr command) {
    return GuardedEither(
        std::move(command), [] { return std::make_shared<FallThroughCommand>(ErrorInfo::NONE); },
        [next](const ErrorInfo& error) mutable {
          if constexpr (Runnable<Next>)
            return AsFailable<Routine>(next(error));
          else
            return AsFailable(next(error));
        });
  }};
}
FailableDecorator OrHandleError(std::shared_ptr<IHandleErrorInfo> handler);

// Gives the command a status, which is what `judge` returns for it. `judge` is called each time the status is read.
template <class Judge>
auto Validate(Judge judge) {
  return Decorator{[judge]<class T>(std::shared_ptr<T> command) -> FailablePtr {
    return std::make_shared<Validator<T>>(std::move(command), judge);
  }};
}

// Like `Validate()`, but for a command that already has a status. If that is a failure, it stays. Otherwise, `judge`
// returns the new status.
template <class Judge>
auto AndValidate(Judge judge) {
  return Validate([judge]<std::derived_from<IFailable> T>(const std::shared_ptr<T>& command) mutable {
    const ErrorInfo status = command->Status();
    return status.Failed() ? status : judge(command);
  });
}

// ---- Side by side ----

// Runs commands side by side, and ends when all of them have ended. See ExecuteParallel.
CommandPtr Parallel(std::vector<CommandPtr> commands, double staggerTime = 0);
inline auto ThenParallel(std::vector<CommandPtr> commands) { return Then(Parallel(std::move(commands))); }

// Returns a command that starts the steps, and ends at once without waiting for them.
template <Runnable T>
CommandPtr AsAsync(T steps) {
  return std::make_shared<AsyncCommand>(AsCommand(std::move(steps)));
}

// ---- Delays, interruptions and time limits ----

// Delays the steps before `|` by this many seconds of game time.
CommandDecorator DelayFor(double seconds);

// Turns the steps before `|` into an InterruptableCommand, which other code can end early with Interrupt().
Decorator<std::function<std::shared_ptr<InterruptableCommand>(RoutinePtr)>> WithInterrupt();

// Interrupts the steps before `|` when they take longer than `seconds` of real time, or as soon as `shouldInterrupt`
// returns true. That function is called each frame after the first. For the status, see InterruptableCommand.
FailableDecorator InterruptAfter(double seconds);
FailableDecorator WithInterruptOnAction(std::function<bool()> shouldInterrupt);

// Logs a message once, as a warning or an error, if the steps take longer than `seconds` of real time.
CommandDecorator WarningAfter(double seconds, std::string message, bool asError = false);

// ---- Changes on the screen while the steps run ----

// The next two decorators change something while the steps run, and change it back at the end. But if an exception or
// an interruption ends the steps, they don't change it back. So put them after the decorators that catch exceptions or
// interrupt the steps: `steps | InterruptAfter(30) | WithActivatedObject(spinner)`.

// Activates an object at the first step that ends more than `after` seconds of game time after the start. Deactivates
// it when the steps end.
CommandDecorator WithActivatedObject(Ref<SceneObject> spinner, double after = 0);

// Keeps a parameter of an animator at `state` while the steps run, and for at least `minDuration` seconds of game time.
// Then the parameter gets the opposite value. The status is that of the steps.
FailableDecorator WithAnimationParameter(Ref<IAnimator> animator, std::string parameter, bool state,
                                         int minDuration = 0);

// ---- Repeating steps ----

// Runs the steps that `generator` returns, and repeats this as long as `shouldContinue` returns true for the steps that
// have just ended. `pause` is optional. It gets these steps, too, and returns what to wait for before the next round,
// for example a few seconds.
template <class Generator, class ShouldContinue, class Pause = std::nullptr_t>
CommandPtr RepeatWhile(Generator generator, ShouldContinue shouldContinue, Pause pause = nullptr) {
  static_assert(!Runnable<Generator>, "Steps run only once: give a function that makes them");
  return AsCommand(RepeatSteps(FollowUp(std::move(generator)), std::move(shouldContinue), std::move(pause)));
}

// Like `RepeatWhile()`, but only an exception or an interruption ends it.
template <class Generator>
CommandPtr Repeat(Generator generator) {
  return RepeatWhile(std::move(generator), [](const auto&) { return true; });
}

}  // namespace foundation
