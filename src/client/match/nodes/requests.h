#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/match/match.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/selection_request.h"

// Questions that a game service may ask in addition to those of the local rules.

namespace client::match {

using TargetSteps = std::vector<std::shared_ptr<TargetInformation>>;

// Asks whether to keep the starting hand, or to take another.
struct MulliganChoiceRequired : SelectionMessage {
  DESCRIBED(MulliganChoiceRequired);
};

struct TargetInfo : Object {
  EntityID entity;
  bool noDupe = false;
  bool pickFirst = false;

  DESCRIBED(TargetInfo);
};

struct MultipleTargetInformation {
  std::shared_ptr<LocalizableTextVariables> targetPrompt;
  std::vector<TargetInfo> targets;
  int numberToSelect = 0;  // -1: all of them
  bool mustBeSelectedAlone = false;
  AccountID accountID;
  std::shared_ptr<ReadOnlyAttributes> attributes;

  RECORD(MultipleTargetInformation);
};

// Asks the player to choose several entities, called sources, and their targets.
struct MultipleSelectionWithTargetsRequired : SelectionMessage {
  std::vector<EntityID> forcedTargets;  // the sources that can't be left out
  OrderedMap<EntityID, MultipleTargetInformation> targetMap;
  bool forced = false;

  DESCRIBED(MultipleSelectionWithTargetsRequired);
};

struct SelectableAction {
  GameID gameID;
  AbilityID actionID;
  std::string description;
  std::string selectionType;  // SelectionNode::Kind() of the step in which this action is chosen

  RECORD(SelectableAction);
};

// Asks the player to choose an entity, one of its actions, and the targets of that action.
struct SelectionWithTargetsAndActionsRequired : SelectionMessage, ISelectionParams {
  struct TargetsAndActions {
    EntityID entityID;
    SelectableAction selectableAction;
    TargetSteps targetInfoList;

    RECORD(TargetsAndActions);
  };

  std::vector<TargetsAndActions> targetMap;
  std::vector<std::pair<EntityID, TargetPreference>> targetPreferences;
  bool forced = false;
  std::string targetType;
  Value::Map selectionParams;

  const Value::Map& Params() const override { return selectionParams; }

  DESCRIBED(SelectionWithTargetsAndActionsRequired);
};

// Asks the player to choose one of several entities that aren't in the match, and then its targets.
struct CustomChoiceWithTargetsRequired : SelectionMessage, ISelectionParams {
  bool forced = false;
  bool ignoreFirst = false;  // there is one choice only, and the player isn't asked for it
  std::string choiceKind;
  std::vector<SerializedEntity> choices;
  std::vector<TargetSteps> choiceTargets;           // of each choice
  std::vector<TargetPreference> targetPreferences;  // of each choice
  EntityID sourceEntity;
  Value::Map selectionParams;

  const Value::Map& Params() const override { return selectionParams; }

  DESCRIBED(CustomChoiceWithTargetsRequired);
};

// The answer to a CustomChoiceWithTargetsRequired.
struct CustomChoiceWithTargets : Object, ISelectionCounter {
  GameID gameID;
  int counter = 0;
  std::optional<std::pair<int, TargetResponses>> selection;  // nullopt when the player declines

  int GetCounter() const override { return counter; }

  DESCRIBED(CustomChoiceWithTargets);
};

// A step that shows entities which the client doesn't know yet.
struct RevealDetailedEntityListTargetInformation : EntityListTargetInformation {
  std::vector<SerializedEntity> revealEntities;
  OrderedMap<EntityID, int> validTargetCounts;

  DESCRIBED(RevealDetailedEntityListTargetInformation);
};

void RegisterRequests();

}  // namespace client::match
