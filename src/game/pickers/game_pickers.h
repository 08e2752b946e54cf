#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/pickers/target_picker.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_targets.h"
#include "game/records/game_messages.h"

// Questions that only this game has. The comment of TargetPicker shows how to ask them.
namespace game {

// Asks for a number, such as how many warriors move. The answer isn't checked against the limits.
class IntTarget : public TargetPicker<int> {
 public:
  IntTarget(int amount, Match& match, int min = 0) : TargetPicker(match), amount(amount), min(min) {}

  Steps<ActionPtr> PickTargets() override;
  std::vector<int> ParseResponse(const Value& answer) override;

 private:
  int amount;
  int min;
};

// Asks the trading faction for the prices of its services. The answer is ignored unless it has a valid price for each
// service. There is one exception: if the question offers to undo the last step, an answer without any prices accepts
// that offer.
class EbblingPricesPicker : public TargetPicker<EbblingPrices> {
 public:
  EbblingPricesPicker(EbblingPrices currentPrices, Match& match)
      : TargetPicker(match), currentPrices(std::move(currentPrices)) {}

  Steps<ActionPtr> PickTargets() override;
  std::vector<EbblingPrices> ParseResponse(const Value& answer) override;

 private:
  EbblingPrices currentPrices;
};

// Asks the player to choose one of several entities, and then to take the steps that belong to it, such as choosing a
// target. The inherited `targets` gets a single object with the chosen entity and the answers to its steps.
class SelectTargetsFrom : public TargetPicker<std::shared_ptr<EntityIDTargetResponses>> {
 public:
  SelectTargetsFrom(TargetMap fromTargets, Match& match) : TargetPicker(match), fromTargets(std::move(fromTargets)) {}

  // The player doesn't choose an entity, but only takes the steps that belong to it. Set this only if `fromTargets` has
  // a single entity.
  bool ignoreFirst = false;
  std::vector<std::pair<EntityID, TargetPreference>> targetPreferences;  // the signs that the client shows

  Steps<ActionPtr> PickTargets() override;
  std::vector<std::shared_ptr<EntityIDTargetResponses>> ParseResponse(const Value& answer) override;

 private:
  TargetMap fromTargets;
};

// Returns a step for SelectTargetsFrom, in which the player has to choose exactly `count` of the entities. The client
// recognizes the step by `kind`.
std::shared_ptr<EntityListTargetInformation> ChooseExactly(int count, const std::vector<Entity*>& entities,
                                                           std::string kind);

// Other pickers run their action once for each target. This class asks the question of another picker, but then runs
// its action only once, on a std::vector<T> of all targets. The action also runs if the vector is empty.
//
// Set up the other picker before it is passed in. The player doesn't get a SelectionFinished message after the answer.
template <class T>
class AsEntityTargetList : public TargetPicker<std::vector<T>> {
 public:
  explicit AsEntityTargetList(std::shared_ptr<TargetPicker<T>> picker)
      : TargetPicker<std::vector<T>>(picker->match), picker(std::move(picker)) {
    this->context = this->picker->context;
    this->sendSelectionFinished = false;
  }

  Steps<ActionPtr> PickTargets() override {
    picker->InheritContext(*this);
    co_yield Each(picker->PickTargets());
    this->selectionCounter = picker->selectionCounter;
  }
  std::vector<std::vector<T>> ParseResponse(const Value& answer) override { return {picker->ParseResponse(answer)}; }

 private:
  std::shared_ptr<TargetPicker<T>> picker;
};
template <class Picker>
AsEntityTargetList(std::shared_ptr<Picker>) -> AsEntityTargetList<typename decltype(Picker::targets)::value_type>;

}  // namespace game
