#pragma once

#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "client/match/match.h"
#include "foundation/ids/typed_id.h"
#include "foundation/messages/selection_targets.h"
#include "foundation/util/ordered_map.h"

// The kinds of choice that a selection node may ask for: `node.As<IEntityListSelection>()`.

namespace client::match {

class SelectionNode;

// Choose entities. The lists are copies, so they may be walked while choosing.
class IEntityListSelection {
 public:
  virtual ~IEntityListSelection() = default;

  // What may be chosen next: nothing, once as many as allowed are chosen.
  virtual std::vector<EntityID> AvailableSelections() const = 0;
  // What is chosen, in the order of choosing.
  virtual std::vector<EntityID> PreviousSelections() const = 0;
  virtual std::vector<EntityID> ForcedSelections() const { return {}; }

  // Both throw std::logic_error, and change nothing, for an entity that isn't offered, or isn't chosen.
  virtual void Select(EntityID entity) = 0;
  virtual void Unselect(EntityID entity) = 0;

  // -1 stands for no limit.
  virtual int MinToSelect() const = 0;
  virtual int MaxToSelect() const = 0;

  // The node to which choosing this entity would lead, or none.
  virtual SelectionNode* PeekNode(EntityID entity) const = 0;
};

// How strongly the rules recommend the entities of a choice.
class IHintedEntitySelection {
 public:
  using Strengths = OrderedMap<EntityID, std::vector<TargetStrength>>;

  virtual ~IHintedEntitySelection() = default;

  // The first of its strengths. Without any, an entity of a first step is strong, and one of a later step weak.
  TargetStrength HintStrength(EntityID entity) const;
  std::vector<TargetStrength> HintStrengths(EntityID entity) const;
  const Strengths& AllHintStrengths() const { return strengths; }

 protected:
  explicit IHintedEntitySelection(const std::vector<std::pair<EntityID, TargetPreference>>& preferences);
  explicit IHintedEntitySelection(const HintTargetMap& hints);

 private:
  Strengths strengths;
  TargetStrength unhinted;
};

TargetStrength PreferenceToStrength(TargetPreference preference);

// Choose a number, or one of a list by its index.
class ISingleIntegerChoice {
 public:
  virtual ~ISingleIntegerChoice() = default;

  std::optional<int> SelectedNumber() const { return selectedNumber; }
  // Replaces the number chosen before. Offering only what fits is up to the caller.
  virtual void Select(int number) { selectedNumber = number; }
  // The node to which choosing this number would lead, or none.
  virtual SelectionNode* PeekNode(int /*number*/) const { return nullptr; }

 protected:
  // How an answer says the number.
  int numberOrNone() const { return selectedNumber.value_or(-1); }

  std::optional<int> selectedNumber;
};

// Choose one of some labelled buttons.
class ICustomChoice : public ISingleIntegerChoice {
 public:
  virtual const std::vector<std::shared_ptr<LocalizableText>>& Choices() const = 0;
  // On whose behalf the player chooses. A later step of a question has none.
  virtual EntityID SourceEntity() const { return {}; }
};

// Choose one of some buttons that are described by attributes.
class IArchetypeCustomChoice : public ISingleIntegerChoice {
 public:
  virtual const std::vector<std::shared_ptr<ReadOnlyAttributes>>& Buttons() const = 0;
  virtual EntityID SourceEntity() const = 0;
};

// What IEntityListSelection throws.
[[noreturn]] void RefuseSelect();
[[noreturn]] void RefuseUnselect();

}  // namespace client::match
