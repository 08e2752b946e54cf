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

// Makes an action, a message or any other shared object: `co_yield Make<Move>(card, hand, match);`
template <class T, class... Args>
std::shared_ptr<T> Make(Args&&... args) {
  return std::make_shared<T>(std::forward<Args>(args)...);
}

// A rule of the game, or one step of a rule.
//
// Each rule is a class of its own with one coroutine, `execute`. The coroutine makes simple changes itself. For
// everything else, it yields another action, and resumes when that action has ended. The yielded action may yield
// further actions in the same way. So a whole match is one tree of actions that grows while it is played.
//
//   // Draws from the top of `from` into `to` until `count` cards have moved or the pile is empty.
//   // Reads the pile again for each card, because drawing one may refill it.
//   Steps<ActionPtr> DrawCards::execute() {
//     for (int drawn = 0; drawn < count && !from.Children().empty(); ++drawn)
//       co_yield Make<Move>(*from.Children().front(), to, match);
//   }
//
// `execute` may also yield nullptr to wait for something from outside, such as a player's answer. It then resumes at
// the next run of the match thread, whatever the reason for that run is. So it must check whether the answer has
// arrived, and yield nullptr again if not. Other ways to wait are in waits.h. To ask a player something, use a target
// picker (target_picker.h).
//
// Anything may change during a `co_yield`. Pointers and references to entities stay valid until the match ends, but
// lists and attributes must be read again afterwards, or copied before. Keep everything that belongs to a single run in
// local variables of `execute`: the same action may run many times, and keeps its fields between the runs.
class Action : public std::enable_shared_from_this<Action> {
 public:
  explicit Action(Match& match) : match(match) {}
  virtual ~Action() = default;
  Action(const Action&) = delete;
  Action& operator=(const Action&) = delete;

  Match& match;

  // The context that the action runs with. The code that makes the action may set it. Otherwise, the action gets a copy
  // of its parent's context when it is yielded. An action that runs several times may get another context for each run.
  std::optional<Context> context;

  // Whether the action has done its work. An action sets this to false if it found nothing to do or got no usable
  // answer. The action that yielded it can read this afterwards.
  //
  // The value isn't reset between runs. So if an action may run several times and sets this to false in one run, it
  // must set it to true in the others.
  bool succeeded = true;

  // Returns the steps of a new run, from the start. The match thread calls this to run an action.
  Steps<ActionPtr> Begin() { return execute(); }

  // Returns an action that undoes what this one did with `context`.
  ActionPtr Undo(Context context);

  // If this action has no context yet, gives it a copy of the context of `parent`.
  void InheritContext(const Action& parent);

  // How the action shows in logs: by default the name of its class.
  virtual std::string ToString() const;

 protected:
  virtual Steps<ActionPtr> execute() = 0;
  // Undoes the action. Does nothing by default: only a few actions can undo themselves, and the others rely on the undo
  // stack.
  virtual Steps<ActionPtr> undo(Context context);
};

}  // namespace engine
