#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/match/nodes/choices.h"
#include "client/match/nodes/requests.h"
#include "client/match/nodes/selection_node.h"

// Questions that begin with the choice of one entity.

namespace client::match {

class OneEntityRoot : public RootSelection, public IEntityListSelection, public IHintedEntitySelection {
 public:
  // Returns whether the player must choose, and can't decline.
  bool Forced() const { return forced; }
  // Returns the first entity on offer, or an empty ID.
  EntityID SelectionKey() const { return selectionMap.empty() ? EntityID() : selectionMap.begin()->first; }

  std::vector<EntityID> AvailableSelections() const override;
  std::vector<EntityID> PreviousSelections() const override;
  // Replaces the entity chosen before.
  void Select(EntityID entity) override;
  void Unselect(EntityID entity) override;
  int MinToSelect() const override { return forced ? 1 : 0; }
  int MaxToSelect() const override { return 1; }
  SelectionNode* PeekNode(EntityID entity) const override { return selectionMap.at(entity); }

  bool MayAdvance() const override { return !forced || selection; }
  bool MayCancel() const override { return MayAdvance(); }
  SelectionNode* NodeToAdvanceTo() const override { return selection ? PeekNode(selection) : nullptr; }

 protected:
  template <class Message>
  OneEntityRoot(const std::shared_ptr<const Message>& request, IAnswerWriter& writer)
      : RootSelection(request, writer), IHintedEntitySelection(request->targetPreferences), forced(request->forced) {}

  bool hasClearableState() const override { return static_cast<bool>(selection); }
  void clearState() override { selection = {}; }

  OrderedMap<EntityID, SelectionNode*> selectionMap;  // from each entity to the step after its choice, or to nullptr
  EntityID selection;

 private:
  bool forced;
};

// The choice of an entity, then a chain of steps that depends on it.
class SelectionWithTargetsNode : public OneEntityRoot {
 public:
  SelectionWithTargetsNode(const std::shared_ptr<const SelectionWithTargetsRequired>& request, IAnswerWriter& writer);

  EntityID SourceID() const { return message.sourceID; }
  const Value::Map& Params() const { return message.selectionParams; }
  // Returns whether the first step is skipped, because only one entity is offered. The player then begins with the
  // second step. Going back from there declines the question.
  bool IgnoreFirst() const { return message.ignoreFirst; }

  std::string Kind() const override { return message.targetType; }
  void Enter(bool fromCancel) override;

 private:
  Value getResponseMessage() const override;

  const SelectionWithTargetsRequired& message;
};

// The step in which one of an entity's actions is chosen, before the targets of that action.
class ActionsNode : public SelectionNode {
 public:
  using Offer = SelectionWithTargetsAndActionsRequired::TargetsAndActions;

  ActionsNode(const std::vector<const Offer*>& offers, SelectionNode& parent);

  // Returns the abilities that the player can choose. Once one of them is chosen, the list is empty.
  std::vector<SelectableAction> AvailableAbilities() const;
  AbilityID SelectedAbility() const { return selectedAbility; }
  void Select(AbilityID ability) { selectedAbility = ability; }
  void Unselect() { clearState(); }
  // Throws std::out_of_range for an ability that isn't offered.
  SelectionNode* PeekNode(AbilityID ability) const { return abilityMap.at(ability).firstStep; }

  std::string Kind() const override { return selectionType; }
  std::shared_ptr<LocalizableTextVariables> Prompt() const override { return Parent()->Prompt(); }
  const ReadOnlyAttributes& Attributes() const override { return orEmpty(nullptr); }
  bool MayAdvance() const override { return hasClearableState(); }
  bool MayCancel() const override { return true; }
  SelectionNode* NodeToAdvanceTo() const override { return PeekNode(selectedAbility); }

 private:
  struct Entry {
    const SelectableAction* action;
    SelectionNode* firstStep;
  };

  bool hasClearableState() const override { return static_cast<bool>(selectedAbility); }
  void clearState() override { selectedAbility = {}; }

  OrderedMap<AbilityID, Entry> abilityMap;
  std::string selectionType;
  AbilityID selectedAbility;
};

// The choice of an entity and of one of its actions, then a chain of steps that depends on the action.
class SelectionWithTargetsAndActionsNode : public OneEntityRoot {
 public:
  SelectionWithTargetsAndActionsNode(const std::shared_ptr<const SelectionWithTargetsAndActionsRequired>& request,
                                     IAnswerWriter& writer);

 private:
  Value getResponseMessage() const override;
};

}  // namespace client::match
