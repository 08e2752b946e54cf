#pragma once

#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/actions/decorators.h"
#include "engine/match.h"
#include "foundation/attributes/attributes.h"
#include "foundation/json/value.h"

namespace foundation {
class LocalizableTextVariables;
}

namespace engine {

// Finds the targets of an action and runs that action once for each. Most pickers ask a player:
//
//   auto pick = Make<SelectedFrom>(clearings, match);
//   pick->prompt = Make<LocalizableTextVariables>("kavon.varne.actions.MovePieces.SelectDestination");
//   pick->kind = "ChooseClearingToMoveTo";
//   co_yield Targeting(Make<SetMoveDestination>(match), WithContext(pick, player));
//   if (!pick->succeeded) co_return;
//
// The question goes to the owner of the source of the picker's context. `succeeded` is false when there was no target:
// the player passed, or the answer was no use. An answer isn't checked against what was offered.
//
// T is what a context can be aimed at: an Entity*, an int, a std::shared_ptr to a record.
template <class T>
class TargetPicker : public Action {
 public:
  using Action::Action;

  ActionPtr action;        // runs once for each target
  std::vector<T> targets;  // all that were picked, in all runs

  // What the question carries. Each may be missing.
  std::shared_ptr<LocalizableTextVariables> prompt;
  std::optional<std::string> kind;  // tells how the choice is presented
  std::shared_ptr<MutableAttributes> attributes;
  // The counter of the question. Once there is one it stays, also when the picker runs again.
  std::optional<int> selectionCounter;

  template <class V>
  void Has(const AttributeDefinition<V>& attribute, std::type_identity_t<V> value) {
    if (!attributes) attributes = Make<MutableAttributes>();
    attributes->SetAttribute(attribute, std::move(value));
  }
  template <Collection Content>
  void Has(const AttributeDefinition<std::shared_ptr<Content>>& attribute, std::type_identity_t<Content> content) {
    Has(attribute, std::make_shared<Content>(std::move(content)));
  }

  // The targets in an answer, in order. None for a pass, for no answer, and for an answer of another form.
  virtual std::vector<T> ParseResponse(const Value& answer) = 0;
  // Yields what asks the question, and sets its counter. A picker that decides by itself leaves the counter alone.
  virtual Steps<ActionPtr> PickTargets() = 0;

 protected:
  // Runs as soon as there is an answer. May be none.
  virtual ActionPtr onSelectionMade() { return nullptr; }

  // The counter for a question that this picker is about to ask.
  int questionCounter() {
    if (!selectionCounter) selectionCounter = match.GetNextSelectionCounter();
    return *selectionCounter;
  }

 private:
  Steps<ActionPtr> execute() final {
    for (const ActionPtr& ask : PickTargets()) co_yield ask;
    Value answer;
    if (selectionCounter) {
      while (match.HasPendingResponse(*selectionCounter)) co_yield nullptr;
      answer = match.GetSelectionResponse(*selectionCounter);
      if (const ActionPtr finished = onSelectionMade()) co_yield finished;
    }

    const std::vector<T> picked = ParseResponse(answer);
    succeeded = !picked.empty();
    for (const T& target : picked) {
      targets.push_back(target);
      co_yield WithContext(action, context->WithTarget(target));
    }
  }

  Steps<ActionPtr> undo(Context undone) final {
    for (std::size_t at = targets.size(); at-- > 0;) co_yield action->Undo(undone.WithTarget(targets[at]));
  }
};

// Picks what it was given.
template <class T>
class StaticTargetPicker : public TargetPicker<T> {
 public:
  StaticTargetPicker(std::vector<T> given, Match& match) : TargetPicker<T>(match), given(std::move(given)) {}

  std::vector<T> ParseResponse(const Value&) override { return given; }
  Steps<ActionPtr> PickTargets() override { co_return; }

 private:
  std::vector<T> given;
};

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
