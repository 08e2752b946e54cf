/*
 * Builds actions that run, register or undo other actions. Chains and anonymous actions hand their
 * own context to each step before yielding it. The event decorators do nothing when they are made:
 * their registration with the match's event reactor happens when the returned action runs.
 * WhenOnce() builds on When(), and Until() on WhenOnce().
 */
#include "engine/actions/decorators.h"

#include <ranges>
#include <stdexcept>

#include "engine/match/match.h"

namespace engine {
namespace {

class WhenAction : public Action {
 public:
  WhenAction(Event event, ActionPtr action, Match& match)
      : Action(match), event(std::move(event)), action(std::move(action)) {}

 private:
  Steps<ActionPtr> execute() override {
    match.eventReactor.When(event, action);
    co_return;
  }

  Event event;
  ActionPtr action;
};

class RemoveAction : public Action {
 public:
  RemoveAction(Event event, Match& match) : Action(match), event(std::move(event)) {}

  // The action to remove, which contains this RemoveAction. The pointer is weak, because otherwise the two would keep
  // each other alive.
  std::weak_ptr<Action> action;

 private:
  Steps<ActionPtr> execute() override {
    match.eventReactor.Remove(event, action.lock().get());
    co_return;
  }

  Event event;
};

class UntilAction : public Action {
 public:
  UntilAction(Event event, ActionPtr action, Match& match)
      : Action(match), event(std::move(event)), action(std::move(action)) {}

 private:
  Steps<ActionPtr> execute() override {
    co_yield action;
    // Registered only after the action has ended, so an event during its run doesn't undo it. The
    // undo gets a copy of this run's context, because the registered chain itself will run with
    // the context of the event.
    co_yield WhenOnce(action->Undo(*context), event);
  }

  Event event;
  ActionPtr action;
};

}  // namespace

// The coroutine reads the vector from the captures of the lambda, so the lambda must outlive the
// steps. Keeping it in the `actions` field ensures this while the chain exists.
ChainedAction::ChainedAction(std::vector<ActionPtr> actions, Match& match)
    : Action(match), actions([actions = std::move(actions)]() -> Steps<ActionPtr> { co_yield Each(actions); }) {}

Steps<ActionPtr> ChainedAction::execute() {
  // A null step is a request to wait, so it is passed on as it is; there is no action to give a
  // context to.
  for (const ActionPtr& action : actions()) co_yield action ? WithContext(action, context) : nullptr;
}

Steps<ActionPtr> ChainedAction::undo(Context undone) {
  std::vector<ActionPtr> done;
  // Calls the sequence again and collects its actions without running them, because reversing
  // needs the complete list. The sequence must therefore return the same actions as it did for the
  // run.
  for (const ActionPtr& action : actions()) done.push_back(action);
  for (const ActionPtr& action : std::views::reverse(done)) co_yield action->Undo(undone);
}

Steps<ActionPtr> AnonymousAction::execute() {
  for (const ActionPtr& step : action(*context)) co_yield step ? WithContext(step, context) : nullptr;
}

void GiveContext(Action& action, Context* context) {
  if (!context) throw std::invalid_argument("WithContext called on a null context on " + action.ToString());
  // This must come before the assignment, which overwrites the action's old context and its
  // parameters.
  if (action.context) context->CopyParameters(*action.context);
  action.context = *context;
}

ActionPtr When(ActionPtr action, Event event) {
  Match& match = action->match;
  return Make<WhenAction>(std::move(event), std::move(action), match);
}

ActionPtr WhenOnce(ActionPtr action, Event event) {
  auto remover = Make<RemoveAction>(event, action->match);
  const ActionPtr once = AsAction({action, remover}, action->match);
  // The chain and its remover refer to each other, so this link can only be set once both exist.
  // It must point to the whole chain, not to `action`, because the chain is what gets registered.
  remover->action = once;
  return When(once, std::move(event));
}

ActionPtr Until(ActionPtr action, Event event) {
  Match& match = action->match;
  return Make<UntilAction>(std::move(event), std::move(action), match);
}

}  // namespace engine
