#pragma once

#include <memory>
#include <vector>

#include "client/match/nodes/choices.h"
#include "client/match/nodes/entity_target_nodes.h"
#include "client/match/nodes/requests.h"
#include "client/match/nodes/selection_node.h"

// A question in which the player chooses several entities, called sources, and some targets for each of them. In the
// first step, the player chooses a source. In the next step, they choose its targets, and then return to the first
// step. To finish the question, call Advance() in the first step while no source is chosen. If no source has targets,
// there is only one step, in which the player chooses the sources.

namespace client::match {

// The step in which the player chooses the targets of one source, the entity from the first step. The targets stay
// chosen when the player returns to that step.
class MultipleTargetInformationNode : public SelectionNode, public IEntityListSelection {
 public:
  MultipleTargetInformationNode(const MultipleTargetInformation& info, SelectionNode& parent)
      : SelectionNode(&parent), info(info) {}

  std::vector<EntityID> AvailableSelections() const override;
  std::vector<EntityID> PreviousSelections() const override { return {selected.begin(), selected.end()}; }
  // Only checks the number of targets, not whether `entity` is on offer. Unselect() checks nothing.
  void Select(EntityID entity) override;
  void Unselect(EntityID entity) override { selected.erase(entity); }
  int MinToSelect() const override { return info.numberToSelect == -1 ? MaxToSelect() : 1; }
  int MaxToSelect() const override;
  SelectionNode* PeekNode(EntityID) const override { return Parent(); }

  std::shared_ptr<LocalizableTextVariables> Prompt() const override { return info.targetPrompt; }
  const ReadOnlyAttributes& Attributes() const override { return orEmpty(info.attributes); }
  bool MayAdvance() const override { return count() >= MinToSelect(); }
  bool MayCancel() const override { return true; }
  SelectionNode* NodeToAdvanceTo() const override { return Parent(); }

 private:
  bool hasClearableState() const override { return !selected.empty(); }
  void clearState() override { selected.clear(); }
  int count() const { return static_cast<int>(selected.size()); }

  const MultipleTargetInformation& info;
  OrderedSet<EntityID> selected;
};

class MultipleSelectionWithTargetsNode : public RootFor<MultipleSelectionWithTargetsRequired>,
                                         public IEntityListSelection {
 public:
  MultipleSelectionWithTargetsNode(std::shared_ptr<const MultipleSelectionWithTargetsRequired> request,
                                   IAnswerWriter& writer);

  // Returns the sources that still lack targets, or nothing while a source is chosen and waits for its targets.
  std::vector<EntityID> AvailableSelections() const override;
  // Returns the chosen source, or while there is none, all sources that have their targets.
  std::vector<EntityID> PreviousSelections() const override;
  std::vector<EntityID> ForcedSelections() const override { return message.forcedTargets; }
  void Select(EntityID source) override;
  // If the player has just chosen `source`, undoes that choice. If `source` already has its targets, removes the
  // targets, so that the player can choose the source again.
  void Unselect(EntityID source) override;
  int MinToSelect() const override { return MayAdvance() ? 0 : 1; }
  int MaxToSelect() const override { return 1; }
  SelectionNode* PeekNode(EntityID source) const override { return targetSelections.at(source); }

  bool MayAdvance() const override;
  bool MayCancel() const override { return hasClearableState(); }
  SelectionNode* NodeToAdvanceTo() const override { return selectedEntity ? PeekNode(selectedEntity) : nullptr; }

 private:
  bool hasClearableState() const override { return static_cast<bool>(selectedEntity); }
  void clearState() override { selectedEntity = {}; }
  Value getResponseMessage() const override;
  std::vector<EntityID> sources(bool finished) const;

  OrderedMap<EntityID, MultipleTargetInformationNode*> targetSelections;
  EntityID selectedEntity;
};

class MultipleSimultaneousSelectionsNode : public RootFor<MultipleSelectionWithTargetsRequired>,
                                           public IEntityListSelection {
 public:
  MultipleSimultaneousSelectionsNode(std::shared_ptr<const MultipleSelectionWithTargetsRequired> request,
                                     IAnswerWriter& writer);

  std::vector<EntityID> AvailableSelections() const override { return sources.Rest(); }
  std::vector<EntityID> PreviousSelections() const override { return sources.Chosen(); }
  std::vector<EntityID> ForcedSelections() const override { return message.forcedTargets; }
  void Select(EntityID source) override { sources.Select(source); }
  void Unselect(EntityID source) override { sources.Unselect(source); }
  int MinToSelect() const override { return static_cast<int>(message.forcedTargets.size()); }
  int MaxToSelect() const override { return static_cast<int>(message.targetMap.size()); }
  SelectionNode* PeekNode(EntityID) const override { return nullptr; }

  bool MayAdvance() const override;
  bool MayCancel() const override { return hasClearableState(); }

 private:
  bool hasClearableState() const override { return !sources.Chosen().empty(); }
  void clearState() override { sources.Clear(); }
  Value getResponseMessage() const override {
    return Outgoing::MultipleSimultaneousSelections(message, sources.Chosen());
  }

  Picks<EntityID> sources;
};

std::shared_ptr<RootSelection> MakeMultipleSelection(
    std::shared_ptr<const MultipleSelectionWithTargetsRequired> request, IAnswerWriter& writer);

}  // namespace client::match
