#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/pickers/target_picker.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_targets.h"
#include "game/records/game_messages.h"

// Questions of this game, beside those of the engine. See TargetPicker for how a rule asks.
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

// Asks the trading faction for the prices of its services. An answer without a price for each is no use. A question
// that carries the undo ability as an attribute can be answered with no prices at all, which means to undo.
class EbblingPricesPicker : public TargetPicker<EbblingPrices> {
 public:
  EbblingPricesPicker(EbblingPrices currentPrices, Match& match)
      : TargetPicker(match), currentPrices(std::move(currentPrices)) {}

  Steps<ActionPtr> PickTargets() override;
  std::vector<EbblingPrices> ParseResponse(const Value& answer) override;

 private:
  EbblingPrices currentPrices;
};

// Offers entities, each with the steps that follow when it is chosen. The target is the whole answer.
class SelectTargetsFrom : public TargetPicker<std::shared_ptr<EntityIDTargetResponses>> {
 public:
  SelectTargetsFrom(TargetMap fromTargets, Match& match) : TargetPicker(match), fromTargets(std::move(fromTargets)) {}

  bool ignoreFirst = false;  // there is one entity only, and the player isn't asked for it
  std::vector<std::pair<EntityID, TargetPreference>> targetPreferences;  // hints for a computer player

  Steps<ActionPtr> PickTargets() override;
  std::vector<std::shared_ptr<EntityIDTargetResponses>> ParseResponse(const Value& answer) override;

 private:
  TargetMap fromTargets;
};

// One of those steps: the player has to choose so many of these entities. The client knows it by its kind.
std::shared_ptr<EntityListTargetInformation> ChooseExactly(int count, const std::vector<Entity*>& entities,
                                                           std::string kind);

// Has another picker ask, and runs the action once for all that was picked, also when that is nothing. The action finds
// a std::vector<T>. Set up the other picker before it is handed over. Nobody is told that the choice is over.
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
