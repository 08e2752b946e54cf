#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/actions/action.h"
#include "engine/entities/event.h"

namespace engine {

// Actions that are made from other actions.

// Runs actions one after another. All of them get the chain's context, even those that had one of their own; to give an
// action another target in its context, wrap it in Targeting(). Undoing a chain undoes its actions, the last one first.
class ChainedAction : public Action {
 public:
  // Returns the actions of the chain, and is called again for each run. The next action is only taken from the returned
  // steps when the one before it has ended.
  using Sequence = std::function<Steps<ActionPtr>()>;

  ChainedAction(Sequence actions, Match& match) : Action(match), actions(std::move(actions)) {}
  ChainedAction(std::vector<ActionPtr> actions, Match& match);

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> undo(Context context) override;

  Sequence actions;
};

// Does nothing.
class NoopAction : public Action {
 public:
  using Action::Action;

 private:
  Steps<ActionPtr> execute() override { co_return; }
};

// An action that is made from a function, so that it needs no class of its own. The function takes the context, and
// either does its work at once or is a coroutine like `execute`. The actions that it yields get the same context, as in
// a chain.
class AnonymousAction : public Action {
 public:
  template <std::invocable<Context> Function>
  AnonymousAction(Function function, Match& match) : Action(match) {
    if constexpr (std::is_void_v<std::invoke_result_t<Function, Context>>) {
      action = [function = std::move(function)](Context context) -> Steps<ActionPtr> {
        function(std::move(context));
        co_return;
      };
    } else {
      action = std::move(function);
    }
  }

 private:
  Steps<ActionPtr> execute() override;

  std::function<Steps<ActionPtr>(Context)> action;
};

// Several actions as one: `AsAction({payWood, placeBuilding}, match)`.
inline ActionPtr AsAction(std::vector<ActionPtr> actions, Match& match) {
  return Make<ChainedAction>(std::move(actions), match);
}
inline ActionPtr AsAction(ChainedAction::Sequence actions, Match& match) {
  return Make<ChainedAction>(std::move(actions), match);
}

// Gives the action a copy of `context`. If the action already had a context, the parameters of the old context are
// added to `context` first. This changes the caller's object, so other actions that get `context` later have these
// parameters, too. Throws std::invalid_argument if `context` is null.
void GiveContext(Action& action, Context* context);

// Like GiveContext(), but returns the action: `co_yield WithContext(Make<Draw>(match), player);`
template <std::derived_from<Action> T>
std::shared_ptr<T> WithContext(std::shared_ptr<T> action, Context& context) {
  GiveContext(*action, &context);
  return action;
}
template <std::derived_from<Action> T>
std::shared_ptr<T> WithContext(std::shared_ptr<T> action, Context&& context) {
  GiveContext(*action, &context);
  return action;
}
// Like `WithContext(action, Context&)`, but takes an optional context, such as the `context` field of another action.
// Throws std::invalid_argument if the optional is empty.
template <std::derived_from<Action> T>
std::shared_ptr<T> WithContext(std::shared_ptr<T> action, std::optional<Context>& context) {
  GiveContext(*action, context ? &*context : nullptr);
  return action;
}
template <std::derived_from<Action> T>
std::shared_ptr<T> WithContext(std::shared_ptr<T> action, Entity& sourceAndTarget) {
  return WithContext(std::move(action), Context(sourceAndTarget));
}

// Registers `action`: from then on it runs each time the event happens, with the context of the event.
ActionPtr When(ActionPtr action, Event event);
// Like When(), but `action` only runs the next time the event happens.
ActionPtr WhenOnce(ActionPtr action, Event event);
// Runs `action`, and undoes it the next time the event happens.
ActionPtr Until(ActionPtr action, Event event);

}  // namespace engine
