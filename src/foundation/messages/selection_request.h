#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "foundation/json/value.h"
#include "foundation/messages/message.h"
#include "foundation/messages/selection_targets.h"

// The questions that the rules ask a player. The answers are in selection_answers.h.
namespace foundation {

class LocalizableText;
class LocalizableTextVariables;
class ReadOnlyAttributes;

// A request or its answer. Each request has a counter of its own, and an answer is only accepted with the same counter.
class ISelectionCounter {
 public:
  virtual ~ISelectionCounter() = default;
  virtual int GetCounter() const = 0;
};

// A request with parameters by name.
class ISelectionParams {
 public:
  virtual ~ISelectionParams() = default;
  virtual const Value::Map& Params() const = 0;
};

// The base of all questions that the rules ask a player.
struct SelectionMessage : GameMessage, ISelectionCounter {
  int counter = 0;
  std::shared_ptr<LocalizableTextVariables> prompt;  // shown while the player decides
  std::int64_t offerLength = 0;
  std::shared_ptr<ReadOnlyAttributes> attributes;

  int GetCounter() const override { return counter; }
  std::string ToString() const override;
  DESCRIBED(SelectionMessage);

 protected:
  SelectionMessage() = default;
};

// Asks for one of the offered entities, and then for targets in the steps that `targetMap` has for this entity.
struct SelectionWithTargetsRequired : SelectionMessage, ISelectionParams {
  OrderedMap<EntityID, std::vector<std::shared_ptr<TargetInformation>>> targetMap;
  std::vector<std::pair<EntityID, TargetPreference>> targetPreferences;
  bool forced = false;       // the player can't decline
  std::string targetType;    // the kind of the selection, which tells how it is presented
  bool ignoreFirst = false;  // only one entity is offered, and the player isn't asked to choose it
  Value::Map selectionParams;
  EntityID sourceID;  // the entity that the question is about, or on whose behalf it is asked

  const Value::Map& Params() const override { return selectionParams; }
  std::string ToString() const override;
  DESCRIBED(SelectionWithTargetsRequired);
};

// Asks for one of several buttons. The answer is its index.
struct CustomChoiceRequired : SelectionMessage {
  std::string sortType;
  std::vector<std::shared_ptr<LocalizableText>> buttons;
  EntityID sourceEntity;
  std::string kind;

  std::string ToString() const override;
  DESCRIBED(CustomChoiceRequired);
};

// Like CustomChoiceRequired, but each button is described by attributes.
struct ArchetypeCustomChoiceRequired : SelectionMessage, ISelectionParams {
  std::vector<std::shared_ptr<ReadOnlyAttributes>> buttons;
  EntityID sourceEntity;
  std::string kind;
  Value::Map selectionParams;
  std::optional<bool> forced;

  const Value::Map& Params() const override { return selectionParams; }
  DESCRIBED(ArchetypeCustomChoiceRequired);
};

// Asks for a number from `min` to `amount`.
struct IntChoiceRequired : SelectionMessage {
  int amount = 0;
  int min = 0;
  EntityID sourceEntity;
  std::string kind;
  bool forced = true;

  std::string ToString() const override;
  DESCRIBED(IntChoiceRequired);
};

// A selection is over.
struct SelectionFinished : GameMessage {
  DESCRIBED(SelectionFinished);
};

}  // namespace foundation
