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

// The rules ask a player for a decision, and the player answers (selection_answers.h).
namespace foundation {

class LocalizableText;
class LocalizableTextVariables;
class ReadOnlyAttributes;

// A request or its answer. Each request has a counter of its own, and only an answer that carries the same counter
// counts.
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

// The base of all requests.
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

// Choose one of the offered entities, and then a target for each of its steps.
struct SelectionWithTargetsRequired : SelectionMessage, ISelectionParams {
  OrderedMap<EntityID, std::vector<std::shared_ptr<TargetInformation>>> targetMap;
  std::vector<std::pair<EntityID, TargetPreference>> targetPreferences;
  bool forced = false;       // the player may not decline
  std::string targetType;    // the kind of the selection, which tells how it is presented
  bool ignoreFirst = false;  // there is one entity only, and the player isn't asked for it
  Value::Map selectionParams;
  EntityID sourceID;  // on whose behalf the player chooses

  const Value::Map& Params() const override { return selectionParams; }
  std::string ToString() const override;
  DESCRIBED(SelectionWithTargetsRequired);
};

// Choose one of some buttons. The answer is its index.
struct CustomChoiceRequired : SelectionMessage {
  std::string sortType;
  std::vector<std::shared_ptr<LocalizableText>> buttons;
  EntityID sourceEntity;
  std::string kind;

  std::string ToString() const override;
  DESCRIBED(CustomChoiceRequired);
};

// The same where each button is described by attributes.
struct ArchetypeCustomChoiceRequired : SelectionMessage, ISelectionParams {
  std::vector<std::shared_ptr<ReadOnlyAttributes>> buttons;
  EntityID sourceEntity;
  std::string kind;
  Value::Map selectionParams;
  std::optional<bool> forced;

  const Value::Map& Params() const override { return selectionParams; }
  DESCRIBED(ArchetypeCustomChoiceRequired);
};

// Choose a number from `min` to `amount`.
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
