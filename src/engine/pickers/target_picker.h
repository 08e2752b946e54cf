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
// `succeeded` is false if there was no target, because the player passed or the answer was invalid. Most pickers don't
// check whether the chosen targets were on offer.
//
// T is the type of the targets: Entity*, int, any class that isn't an entity, or a std::shared_ptr to such a class.
template <class T>
class TargetPicker : public Picker {
 public:
  using Picker::Picker;

  ActionPtr action;        // runs once for each target that is picked
  std::vector<T> targets;  // all targets that were picked, including those from earlier runs of this picker

  // Asks the question: `co_yield ask(question)`. A picker that decides by itself yields nothing.
  virtual Steps<ActionPtr> PickTargets() { co_return; }
  // Returns the targets in an answer, in order. Returns an empty list if the player has passed, if there is no answer,
  // or if the answer has another form. But if a player passes a ButtonPicker's question, it returns -1. Pickers that
  // don't ask anybody ignore `answer`.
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

// Picks the targets that it was given, without asking anybody.
template <class T>
class StaticTargetPicker : public TargetPicker<T> {
 public:
  StaticTargetPicker(std::vector<T> given, Match& match) : TargetPicker<T>(match), given(std::move(given)) {}

  std::vector<T> ParseResponse(const Value&) override { return given; }

 private:
  std::vector<T> given;
};

// The most common pickers are compiled only once, in picker.cpp.
extern template class TargetPicker<Entity*>;
extern template class TargetPicker<int>;
extern template class StaticTargetPicker<Entity*>;

// Lets the picker find the targets of the action. Returns the picker, which has to be yielded instead of the action.
template <class Picker>
std::shared_ptr<Picker> Targeting(ActionPtr action, std::shared_ptr<Picker> picker) {
  picker->action = std::move(action);
  return picker;
}
// Runs the action once for each of these entities.
inline ActionPtr Targeting(ActionPtr action, std::vector<Entity*> targets) {
  Match& match = action->match;
  return Targeting(std::move(action), Make<StaticTargetPicker<Entity*>>(std::move(targets), match));
}
inline ActionPtr Targeting(ActionPtr action, Entity& target) {
  return Targeting(std::move(action), std::vector{&target});
}

}  // namespace engine
