#pragma once

#include <concepts>
#include <functional>
#include <type_traits>

#include "foundation/commands/execute_enumerator.h"
#include "foundation/commands/failable.h"
#include "foundation/commands/noop.h"
#include "foundation/commands/validator.h"
#include "foundation/commands/wait_command.h"

// What the decorators are made of.
namespace foundation {

// Steps in any form, as a pointer that keeps their type.
template <std::derived_from<Routine> T>
std::shared_ptr<T> AsPointer(std::shared_ptr<T> steps) {
  return steps;
}
template <class T>
  requires requires(T steps) { AsCommand(std::move(steps)); }
CommandPtr AsPointer(T steps) {
  return AsCommand(std::move(steps));
}

// Steps that are ready: a command or another routine, Steps<Wait>, or a wait that AsCommand() takes.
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

// What follows, as a function that is called at its moment and answers the steps to run. `next` is either
//   - steps that are ready,
//   - a function that makes them, or
//   - a function that answers nothing: then it has done all there is to do.
// A function gets what came before if it takes an argument.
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

// The steps themselves if their type has a status. Others succeed, whatever they turn out to be.
template <class T>
FailablePtr AsFailable(std::shared_ptr<T> steps) {
  if constexpr (std::derived_from<T, IFailable>)
    return steps;
  else
    return std::make_shared<Validator<T>>(std::move(steps), [](const auto&) { return ErrorInfo::NONE; });
}

// Runs the steps, takes for a failure what they throw, and goes on by how they ended.
FailablePtr GuardedEither(RoutinePtr steps, std::function<FailablePtr()> ifSucceeded,
                          std::function<FailablePtr(const ErrorInfo&)> ifFailed);

// The steps of RepeatWhile().
template <class Generator, class ShouldContinue, class Pause>
Steps<Wait> RepeatSteps(Generator generator, ShouldContinue shouldContinue, Pause pause) {
  for (int restarts = 1;; ++restarts) {
    const auto command = generator();
    co_yield Each(StepsOf(command));
    if (!shouldContinue(command)) co_return;
    if constexpr (!std::is_null_pointer_v<Pause>) co_yield pause(command);
    // Commands that all end at once would never let go of the frame.
    if (restarts % 100 == 0) co_yield NextFrame{};
  }
}

}  // namespace foundation
