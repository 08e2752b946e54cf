#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "foundation/json/value.h"
#include "foundation/messages/selection_request.h"

// What a player answers to a request.
namespace foundation {

// What was chosen in one step.
struct TargetResponse : Object {
  // Whether both stand for the same choice.
  virtual bool Equals(const TargetResponse& other) const = 0;
  DESCRIBED(TargetResponse);
};

using TargetResponses = std::vector<std::shared_ptr<TargetResponse>>;

struct EntityListTargetResponse : TargetResponse {
  std::vector<EntityID> entityList;

  EntityListTargetResponse() = default;
  explicit EntityListTargetResponse(std::vector<EntityID> entityList) : entityList(std::move(entityList)) {}

  // The order of the entities makes no difference.
  bool Equals(const TargetResponse& other) const override;
  std::string ToString() const override;
  DESCRIBED(EntityListTargetResponse);
};

struct IntTargetResponse : TargetResponse {
  int amount = 0;

  IntTargetResponse() = default;
  explicit IntTargetResponse(int amount) : amount(amount) {}

  bool Equals(const TargetResponse& other) const override;
  DESCRIBED(IntTargetResponse);
};

// The chosen entity of a request's `targetMap`, and what was chosen in each of its steps.
struct EntityIDTargetResponses : Object {
  EntityID entityID;
  TargetResponses targetResponses;

  std::string ToString() const override;
  DESCRIBED(EntityIDTargetResponses);
};

// Answers a SelectionWithTargetsRequired.
struct SelectionWithTargets : Object, ISelectionCounter {
  GameID gameID;
  std::shared_ptr<EntityIDTargetResponses> selection;  // none when the player declines
  int counter = 0;

  SelectionWithTargets() = default;
  // Without an entity the answer declines.
  SelectionWithTargets(const SelectionMessage& request, EntityID entityID, TargetResponses responses);

  int GetCounter() const override { return counter; }
  std::string ToString() const override;
  DESCRIBED(SelectionWithTargets);
};

// Answers a choice of buttons by their index, or -1 for none, and a choice of a number.
struct GameCustomChoice : GameMessage, ISelectionCounter {
  // What an answer holds that was read without a selection. It presses no button.
  static constexpr int Missing = std::numeric_limits<int>::min();

  int selection = Missing;
  int counter = 0;

  GameCustomChoice() = default;
  GameCustomChoice(GameID gameID, int selection, int counter) : selection(selection), counter(counter) {
    this->gameID = gameID;
  }

  int GetCounter() const override { return counter; }
  std::string ToString() const override;
  DESCRIBED(GameCustomChoice);
};

// Answers to a request, ready to be sent. Those that have no class of their own are maps in the shape of a message.
namespace Outgoing {

std::shared_ptr<foundation::SelectionWithTargets> SelectionWithTargets(const SelectionMessage& request,
                                                                       EntityID entityID, TargetResponses responses);
Value::Map SelectionWithTargetsAndActions(const SelectionMessage& request, EntityID entityID, AbilityID abilityID,
                                          TargetResponses targets);
Value::Map GameMulliganChoice(const SelectionMessage& request, bool mulligan);
Value::Map MultipleSelectionWithTargets(const SelectionMessage& request,
                                        const OrderedMap<EntityID, std::vector<EntityID>>& targets);
Value::Map MultipleSimultaneousSelections(const SelectionMessage& request, const std::vector<EntityID>& selection);

}  // namespace Outgoing

}  // namespace foundation
