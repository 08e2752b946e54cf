#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "foundation/json/value.h"
#include "foundation/messages/selection_request.h"

// What a player answers to a request.
namespace foundation {

// What was chosen in one step of a question.
struct TargetResponse : Object {
  // Returns whether both responses stand for the same choice.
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

// The chosen entity of a request's `targetMap`, and what was chosen in the steps after that.
struct EntityIDTargetResponses : Object {
  EntityID entityID;
  TargetResponses targetResponses;

  std::string ToString() const override;
  DESCRIBED(EntityIDTargetResponses);
};

// Answers a SelectionWithTargetsRequired.
struct SelectionWithTargets : Object, ISelectionCounter {
  GameID gameID;
  std::shared_ptr<EntityIDTargetResponses> selection;  // null if the player declines
  int counter = 0;

  SelectionWithTargets() = default;
  // `entityID` is empty if the player declines.
  SelectionWithTargets(const SelectionMessage& request, EntityID entityID, TargetResponses responses);

  int GetCounter() const override { return counter; }
  std::string ToString() const override;
  DESCRIBED(SelectionWithTargets);
};

// Answers a choice of buttons with the index of the button, and a choice of a number with that number. -1 declines.
struct GameCustomChoice : GameMessage, ISelectionCounter {
  // The value of `selection` if the received answer had none. No button has this index.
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

// Functions that return an answer, ready to be sent. An answer that has no class of its own is a map with the structure
// of a serialized message.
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
