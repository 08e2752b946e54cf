#pragma once

#include <concepts>
#include <functional>
#include <type_traits>

#include "foundation/commands/execute_enumerator.h"
#include "foundation/commands/failable.h"
#include "foundation/commands/noop.h"
#include "foundation/commands/validator.h"
#include "foundation/commands/wait_command.h"

// The building blocks of the decorators in decorators.h.
namespace foundation {

// Returns a pointer to a routine that runs `steps`. If `steps` is such a pointer, returns it unchanged.
template <std::derived_from<Routine> T>
std::shared_ptr<T> AsPointer(std::shared_ptr<T> steps) {
  return steps;
}
template <class T>
  requires requires(T steps) { AsCommand(std::move(steps)); }
CommandPtr AsPointer(T steps) {
  return AsCommand(std::move(steps));
}

// Any type that AsPointer() accepts: a pointer to a command or another routine, Steps<Wait>, or a wait such as Until.
template <class T>
concept Runnable = requires(T steps) { AsPointer(std::move(steps)); };

// Calls a function with these arguments, or with none if it takes none.
template <class Function, class... Arguments>
decltype(auto) CallWith(Function& function, const Arguments&... arguments) {
  if constexpr (std::invocable<Function&, const Arguments&...>)
    return function(arguments...);
  else
    return function();
}

// The parameter `next` of a decorator, such as Then(), can be
//   - steps, for example a command,
//   - a function that returns steps, or
//   - a function that does all of its work at once, and returns void.
// FollowUp() converts each of these to a function that returns steps. The decorator calls this function when `next` is
// to run. If `next` is a function with a parameter, the decorator passes an argument to it, for example the command
// that ran before.
template <class Next>
auto FollowUp(Next next) {
  if constexpr (Runnable<Next>) {
    return [steps = AsPointer(std::move(next))](const auto&...) { return steps; };
  } else {
    return [next = std::move(next)](const auto&... before) mutable {
      if constexpr (std::is_void_v<decltype(CallWith(next, before...))>) {
        CallWith(next, before...);
        return std::make_shared<Noop>();
      } else {
        return Required(AsPointer(CallWith(next, before...)));
      }
    };
  }
}

// Returns the steps themselves if T is an IFailable, which has a status. Other steps run in a command whose status is
// always success, even if they are an IFailable at run time.
template <class T>
FailablePtr AsFailable(std::shared_ptr<T> steps) {
  if constexpr (std::derived_from<T, IFailable>)
    return steps;
  else
    return std::make_shared<Validator<T>>(std::move(steps), [](const auto&) { return ErrorInfo::NONE; });
}

// Runs the steps, and then those of `ifSucceeded` or `ifFailed`. An exception of the first steps is logged and counts
// as a failure.
FailablePtr GuardedEither(RoutinePtr steps, std::function<FailablePtr()> ifSucceeded,
                          std::function<FailablePtr(const ErrorInfo&)> ifFailed);

// Runs what `generator` returns, and repeats this while `shouldContinue` returns true: see RepeatWhile().
template <class Generator, class ShouldContinue, class Pause>
Steps<Wait> RepeatSteps(Generator generator, ShouldContinue shouldContinue, Pause pause) {
  for (int restarts = 1;; ++restarts) {
    const auto command = generator();
    co_yield Each(StepsOf(command));
    if (!shouldContinue(command)) co_return;
    if constexpr (!std::is_null_pointer_v<Pause>) co_yield pause(command);
    // Without this, commands that all end at once would be repeated forever within the same frame.
    if (restarts % 100 == 0) co_yield NextFrame{};
  }
}

}  // namespace foundation
