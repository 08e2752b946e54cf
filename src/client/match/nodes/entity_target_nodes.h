#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "client/match/nodes/requests.h"
#include "client/match/nodes/target_nodes.h"

// Nodes for choosing entities in the later steps of a question, after the first one.

namespace client::match {

// The offered items, split into those that are chosen and the rest. Select() and Unselect() move an item to the end of
// the other list.
template <class T>
class Picks {
 public:
  explicit Picks(std::vector<T> offered) : offered(std::move(offered)), rest(this->offered) {}

  const std::vector<T>& Chosen() const { return chosen; }
  const std::vector<T>& Rest() const { return rest; }
  // Returns whether `count` items are chosen, or all of them if fewer are offered.
  bool Reach(int count) const { return std::ssize(chosen) >= count || rest.empty(); }

  void Select(const T& item) {
    if (!move(item, rest, chosen)) RefuseSelect();
  }
  void Unselect(const T& item) {
    if (!move(item, chosen, rest)) RefuseUnselect();
  }
  void Clear() {
    chosen.clear();
    rest = offered;
  }

 private:
  static bool move(T item, std::vector<T>& from, std::vector<T>& to) {
    const auto found = std::ranges::find(from, item);
    if (found == from.end()) return false;
    from.erase(found);
    to.push_back(item);
    return true;
  }

  std::vector<T> offered;
  std::vector<T> rest;
  std::vector<T> chosen;
};

// The base class of steps in which the player chooses entities from a list. AvailableSelections() respects the limit
// for their number or total weight, but Select() doesn't check it.
class EntityStep : public TargetInfoNode, public IEntityListSelection, public IHintedEntitySelection {
 public:
  std::vector<EntityID> PreviousSelections() const override { return picks.Chosen(); }
  void Select(EntityID entity) override { picks.Select(entity); }
  void Unselect(EntityID entity) override { picks.Unselect(entity); }
  SelectionNode* PeekNode(EntityID) const override { return NodeToAdvanceTo(); }

 protected:
  EntityStep(const TargetInformation& step, const Place& place, std::vector<EntityID> offered,
             const HintTargetMap& hints)
      : TargetInfoNode(step, place), IHintedEntitySelection(hints), picks(std::move(offered)) {}

  Picks<EntityID> picks;

 private:
  bool hasClearableState() const override { return !picks.Chosen().empty(); }
  void clearState() override { picks.Clear(); }
  std::shared_ptr<TargetResponse> getResponse() const override;
};

class EntityListTargetNode : public EntityStep {
 public:
  EntityListTargetNode(const EntityListTargetInformation& info, const Place& place)
      : EntityStep(info, place, info.validTargets, info.hintTargetMap), info(info) {}

  std::string Kind() const override { return info.GetKind(); }
  std::vector<EntityID> AvailableSelections() const override;
  int MinToSelect() const override;
  int MaxToSelect() const override { return info.numberToSelect; }

 private:
  bool satisfied() const override { return !info.forced || picks.Reach(MinToSelect()); }

  const EntityListTargetInformation& info;
};

// A step in which the player chooses from a list. Information() says which entities to show meanwhile.
template <class Info>
class RevealingListNode : public EntityListTargetNode {
 public:
  RevealingListNode(const Info& info, const Place& place) : EntityListTargetNode(info, place), revealing(info) {}

  std::string Kind() const override { return {}; }
  const Info& Information() const { return revealing; }

 private:
  const Info& revealing;
};

using RevealEntityListTargetInfoNode = RevealingListNode<RevealEntityListTargetInformation>;
using RevealDetailedEntityListTargetInfoNode = RevealingListNode<RevealDetailedEntityListTargetInformation>;

// The player chooses entities that have weights, until no other one fits into the target weight. MinToSelect() and
// MaxToSelect() are weights, too.
class KnapsackEntityListTargetNode : public EntityStep {
 public:
  KnapsackEntityListTargetNode(const KnapsackEntityListTargetInformation& info, const Place& place);

  const OrderedMap<EntityID, int>& Weights() const { return info.validTargets; }
  int CurrentlySelectedWeight() const;

  std::string Kind() const override { return info.GetKind(); }
  std::vector<EntityID> AvailableSelections() const override;
  int MinToSelect() const override;
  int MaxToSelect() const override;

 private:
  bool satisfied() const override;
  bool bringsCloser(int change) const;

  const KnapsackEntityListTargetInformation& info;
};

// The player chooses whole groups of entities.
class EntityGroupingTargetNode : public TargetInfoNode {
 public:
  using Grouping = EntityGroupingTargetInformation::Grouping;

  EntityGroupingTargetNode(const EntityGroupingTargetInformation& info, const Place& place);

  const std::vector<const Grouping*>& Available() const { return picks.Rest(); }
  void Select(const Grouping* grouping) { picks.Select(grouping); }
  void Unselect(const Grouping* grouping) { picks.Unselect(grouping); }

 private:
  bool hasClearableState() const override { return !picks.Chosen().empty(); }
  void clearState() override { picks.Clear(); }
  bool satisfied() const override { return !info.forced || picks.Reach(info.minimumToSelect); }
  std::shared_ptr<TargetResponse> getResponse() const override;

  const EntityGroupingTargetInformation& info;
  Picks<const Grouping*> picks;
};

}  // namespace client::match
