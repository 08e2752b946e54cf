#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "engine/engine.h"
#include "engine/match/context.h"
#include "runtime/steps.h"

namespace engine {

class Action;
class Match;
using ActionPtr = std::shared_ptr<Action>;

// Makes an action, a message, or whatever else is shared: `co_yield Make<Move>(card, hand, match);`
template <class T, class... Args>
std::shared_ptr<T> Make(Args&&... args) {
  return std::make_shared<T>(std::forward<Args>(args)...);
}

// A rule of the game, or one step of a rule.
//
// Each rule is a class of its own with one coroutine, `execute`. It changes what it has to change, and yields whatever
// is an action itself; that one, with all that it yields in turn, is done when the coroutine goes on. A whole match is
// thus one tree of actions that unfolds while it is played.
//
//   // Draws from the top of `from` into `to` until `count` cards have moved or the pile is empty.
//   // The pile is read anew for each card: drawing one may refill it.
//   Steps<ActionPtr> DrawCards::execute() {
//     for (int drawn = 0; drawn < count && !from.Children().empty(); ++drawn)
//       co_yield Make<Move>(*from.Children().front(), to, match);
//   }
//
// Besides actions, `execute` may yield nothing (`co_yield nullptr`) to wait until something comes in from outside, and
// then look again whether it was what it waits for. The other waits are in waits.h; asking a player is the business of
// the target pickers.
//
// Across a `co_yield` anything may have changed: hold entities by pointer or reference, which stay valid until the
// match ends, but read lists and attributes anew, or copy them first. Everything that belongs to one run is a local
// variable of `execute`: the same action may run many times, and its fields outlast the run.
class Action : public std::enable_shared_from_this<Action> {
 public:
  explicit Action(Match& match) : match(match) {}
  virtual ~Action() = default;
  Action(const Action&) = delete;
  Action& operator=(const Action&) = delete;

  Match& match;

  // None until the action gets one: from whoever made it, or as a copy of its parent's when it is yielded. An action
  // that runs again may have got another one.
  std::optional<Context> context;

  // Cleared by an action that found nothing to do or got no usable answer. Whoever yielded it reads this afterwards.
  // Nothing sets it back, so an action that clears it sets it in every run.
  bool succeeded = true;

  // A fresh run, from the start. The match thread makes one for each action that is yielded.
  Steps<ActionPtr> Begin() { return execute(); }

  // An action that takes back what this one did in that context.
  ActionPtr Undo(Context context);

  // Gives an action without a context a copy of the parent's.
  void InheritContext(const Action& parent);

  // How the action shows in logs: the name of its class.
  virtual std::string ToString() const;

 protected:
  virtual Steps<ActionPtr> execute() = 0;
  // What takes the action back, for the few that can tell by themselves; most leave it to the undo stack.
  virtual Steps<ActionPtr> undo(Context context);
};

}  // namespace engine
