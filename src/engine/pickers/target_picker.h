#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/actions/decorators.h"
#include "engine/match/match.h"
#include "engine/pickers/picker.h"
#include "foundation/json/value.h"

namespace engine {

// Finds the targets of an action and runs that action once for each. Most pickers ask a player:
//
//   auto pick = Make<SelectedFrom>(clearings, match);
//   pick->Ask(player, "kavon.varne.actions.MovePieces.SelectDestination");
//   pick->kind = "ChooseClearingToMoveTo";
//   co_yield Targeting(Make<SetMoveDestination>(match), pick);
//   if (!pick->succeeded) co_return;
//
// A rule that only wants to know the answer needs no action: it yields the picker, and then reads `targets`.
//
// `succeeded` is false when there was no target: the player passed, or the answer was no use. An answer isn't checked
// against what was offered.
//
// T is what a context can be aimed at: an Entity*, an int, a record or a std::shared_ptr to one.
template <class T>
class TargetPicker : public Picker {
 public:
  using Picker::Picker;

  ActionPtr action;        // runs once for each target
  std::vector<T> targets;  // all that were picked, in all runs

  // Asks the question: `co_yield ask(question)`. A picker that decides by itself yields nothing.
  virtual Steps<ActionPtr> PickTargets() { co_return; }
  // The targets in an answer, in order. None for a pass, for no answer, and for an answer of another form.
  virtual std::vector<T> ParseResponse(const Value& answer) = 0;

 private:
  Steps<ActionPtr> execute() final {
    turnToAddressee();
    bool asked = false;
    for (const ActionPtr& question : PickTargets()) {
      asked = true;
      co_yield question;
    }
    Value answer;
    if (asked) {
      while (match.HasPendingResponse(*selectionCounter)) co_yield nullptr;
      answer = match.GetSelectionResponse(*selectionCounter);
      if (sendSelectionFinished) co_yield tellSelectionFinished();
    }

    const std::vector<T> picked = ParseResponse(answer);
    succeeded = !picked.empty();
    for (const T& target : picked) {
      targets.push_back(target);
      if (action) co_yield WithContext(action, context->WithTarget(target));
    }
  }

  Steps<ActionPtr> undo(Context undone) final {
    for (std::size_t at = action ? targets.size() : 0; at-- > 0;) {
      co_yield action->Undo(undone.WithTarget(targets[at]));
    }
  }
};

// Picks what it was given.
template <class T>
class StaticTargetPicker : public TargetPicker<T> {
 public:
  StaticTargetPicker(std::vector<T> given, Match& match) : TargetPicker<T>(match), given(std::move(given)) {}

  std::vector<T> ParseResponse(const Value&) override { return given; }

 private:
  std::vector<T> given;
};

// The usual ones are compiled once, in picker.cpp.
extern template class TargetPicker<Entity*>;
extern template class TargetPicker<int>;
extern template class StaticTargetPicker<Entity*>;

// Has the picker find the targets of the action. The picker is what runs.
template <class Picker>
std::shared_ptr<Picker> Targeting(ActionPtr action, std::shared_ptr<Picker> picker) {
  picker->action = std::move(action);
  return picker;
}
// Runs the action on each of these entities.
inline ActionPtr Targeting(ActionPtr action, std::vector<Entity*> targets) {
  Match& match = action->match;
  return Targeting(std::move(action), Make<StaticTargetPicker<Entity*>>(std::move(targets), match));
}
inline ActionPtr Targeting(ActionPtr action, Entity& target) {
  return Targeting(std::move(action), std::vector{&target});
}

}  // namespace engine
