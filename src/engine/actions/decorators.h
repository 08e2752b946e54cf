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

// Ways to make actions of actions.

// Runs actions one after another, all on the context of the chain, whatever they were made for: to aim one at something
// else, put it behind Targeting(). A chain can be undone where its actions can, the last one first.
class ChainedAction : public Action {
 public:
  // Called at each run; what it answers is walked as the actions run.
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

// A function of the context in place of a class: it either does its work at once, or is a coroutine like `execute`.
// What it yields runs on the same context, as in a chain.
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

// Has the action work on that context, whatever it was made for. Of its old context only the parameters remain; they
// are written into the given context as well, so actions that get the same one later know them, too. Throws when there
// is no context.
void GiveContext(Action& action, Context* context);

// The same where an action is made: `co_yield WithContext(Make<Draw>(match), player);`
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
// The context of another action.
template <std::derived_from<Action> T>
std::shared_ptr<T> WithContext(std::shared_ptr<T> action, std::optional<Context>& context) {
  GiveContext(*action, context ? &*context : nullptr);
  return action;
}
template <std::derived_from<Action> T>
std::shared_ptr<T> WithContext(std::shared_ptr<T> action, Entity& sourceAndTarget) {
  return WithContext(std::move(action), Context(sourceAndTarget));
}

// Registers the action: it runs at each such event, on the context of what happened.
ActionPtr When(ActionPtr action, Event event);
// The same for the next such event only.
ActionPtr WhenOnce(ActionPtr action, Event event);
// Runs the action now, and undoes it at the next such event.
ActionPtr Until(ActionPtr action, Event event);

}  // namespace engine
