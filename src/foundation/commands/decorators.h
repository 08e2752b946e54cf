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

// Whatever takes its time is written as commands that are piped through decorators:
//
//   Execute(login                                                          // a command
//           | ThenMaybe([this](const auto& login) { remember(*login); })   // if it succeeded
//           | ThenMaybe(loadNotifications())                               // if all so far did
//           | InterruptAfter(30)                                           // all so far, in half a minute
//           | OrElse([this](const ErrorInfo& error) { show(error); })      // if any of it failed
//           | Then([this] { close(); }));                                  // however it ended
//
// Each answers a new command around all that stands to its left: a command, Steps<Wait>, or a wait that AsCommand()
// takes. Nothing runs until the result does. Then each part begins in the step in which the one before it ends.
//
// What follows as `next` is any of these as well, or a function that is called at its moment: one that makes such
// steps, or one that does something and answers nothing. It may take what came before as its argument. A lambda that is
// a coroutine is fine: its captures live as long as its steps. A flow that has ended lets go of its functions; until
// then, one that holds the flow keeps it alive.
//
// ThenMaybe(), OrElse() and WithExceptionHandling() log what the steps before them throw and take it for a failure. All
// others let exceptions through.
namespace foundation {

class IAnimator;

// A function from steps to a command. Rooms above add their own:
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

// ---- One after the other, however the first ended. The result has no status. ----

// Goes on with one of two: `either` gets the command and says which.
template <class Decision, class Next, class Other>
auto ThenEither(Decision either, Next next, Other otherwise) {
  return Decorator{[either, next = FollowUp(std::move(next)),
                    otherwise = FollowUp(std::move(otherwise))]<class T>(std::shared_ptr<T> command) -> CommandPtr {
    return std::make_shared<Either<T>>(std::move(command), either, next, otherwise);
  }};
}

// Goes on if `either` says so.
template <class Decision, class Next>
auto Then(Decision either, Next next) {
  return ThenEither(std::move(either), std::move(next), RoutinePtr());
}

// Goes on in any case. Where there is no command on one side, the other one runs alone.
template <class Next>
auto Then(Next next) {
  return Then([](const auto&) { return true; }, std::move(next));
}

// Writes a line to the log, unless `loggingEnabled` is off. The second is for commands with a status, and keeps it.
CommandDecorator ThenLog(std::string message, bool loggingEnabled = true);
Decorator<std::function<FailablePtr(FailablePtr)>> ThenMaybeLog(std::string message, bool loggingEnabled = true);

// ---- By success and failure ----

// Makes a failure of what the steps throw: see ExceptionHandledCommand.
FailableDecorator WithExceptionHandling();

// Goes on if the command succeeded; a function gets the command. A failure stays the status of the whole. After a
// success, that is the status of what followed if its type has one, or else success.
template <class Next>
auto ThenMaybe(Next next) {
  return Decorator{[next = FollowUp(std::move(next))]<class T>(std::shared_ptr<T> command) {
    return GuardedEither(
        command, [next, command]() mutable { return AsFailable(next(command)); },
        [](const ErrorInfo& error) { return std::make_shared<FallThroughCommand>(error); });
  }};
}

// Goes on if the command failed; a function gets the ErrorInfo. The whole succeeds in either case, but for one: if a
// function made the steps that followed, and their type has a status, it is theirs.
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

// Gives the command a status: what `judge` makes of it. That is asked each time the status is.
template <class Judge>
auto Validate(Judge judge) {
  return Decorator{[judge]<class T>(std::shared_ptr<T> command) -> FailablePtr {
    return std::make_shared<Validator<T>>(std::move(command), judge);
  }};
}

// The same for a command that has a status: if that is a failure, it stays, and `judge` isn't asked.
template <class Judge>
auto AndValidate(Judge judge) {
  return Validate([judge]<std::derived_from<IFailable> T>(const std::shared_ptr<T>& command) mutable {
    const ErrorInfo status = command->Status();
    return status.Failed() ? status : judge(command);
  });
}

// ---- Side by side ----

// Runs commands side by side and ends when all have: see ExecuteParallel.
CommandPtr Parallel(std::vector<CommandPtr> commands, double staggerTime = 0);
inline auto ThenParallel(std::vector<CommandPtr> commands) { return Then(Parallel(std::move(commands))); }

// Only starts the steps, and ends at once.
template <Runnable T>
CommandPtr AsAsync(T steps) {
  return std::make_shared<AsyncCommand>(AsCommand(std::move(steps)));
}

// ---- By time ----

// Begins after so many seconds of game time.
CommandDecorator DelayFor(double seconds);

// Lets others stop it.
Decorator<std::function<std::shared_ptr<InterruptableCommand>(RoutinePtr)>> WithInterrupt();

// Interrupts the steps when they take longer than so many seconds of real time, or as soon as `shouldInterrupt` answers
// true, which is asked each frame after the first. The status is that of an InterruptableCommand: see there.
FailableDecorator InterruptAfter(double seconds);
FailableDecorator WithInterruptOnAction(std::function<bool()> shouldInterrupt);

// Writes a warning or an error to the log, once, when the steps take longer than so many seconds of real time.
CommandDecorator WarningAfter(double seconds, std::string message, bool asError = false);

// ---- On the screen ----

// Both leave things as they are when the steps throw or are interrupted: put them around what catches and interrupts.

// Switches an object on once the steps have run for more than so many seconds of game time, and off when they end.
CommandDecorator WithActivatedObject(Ref<SceneObject> spinner, double after = 0);

// Holds a parameter of an animator at `state` while the steps run, and for `minDuration` seconds of game time at least.
// Then it gets the opposite value. The status is that of the steps.
FailableDecorator WithAnimationParameter(Ref<IAnimator> animator, std::string parameter, bool state,
                                         int minDuration = 0);

// ---- Again and again ----

// Makes steps, runs them, and makes the next ones for as long as `shouldContinue` answers true for those that have just
// ended. With a `pause`, what that makes of them is waited for in between: a few seconds, for example.
template <class Generator, class ShouldContinue, class Pause = std::nullptr_t>
CommandPtr RepeatWhile(Generator generator, ShouldContinue shouldContinue, Pause pause = nullptr) {
  static_assert(!Runnable<Generator>, "Steps run only once: give a function that makes them");
  return AsCommand(RepeatSteps(FollowUp(std::move(generator)), std::move(shouldContinue), std::move(pause)));
}

// The same without an end of its own: only an exception or an interruption ends it.
template <class Generator>
CommandPtr Repeat(Generator generator) {
  return RepeatWhile(std::move(generator), [](const auto&) { return true; });
}

}  // namespace foundation
