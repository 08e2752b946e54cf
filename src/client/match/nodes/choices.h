#pragma once

#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "client/match/match.h"
#include "foundation/ids/typed_id.h"
#include "foundation/messages/selection_targets.h"
#include "foundation/util/ordered_map.h"

// Interfaces for the kinds of choice that a selection node may ask for. Example: `node.As<IEntityListSelection>()`.

namespace client::match {

class SelectionNode;

// The player chooses entities. The returned lists are copies, so Select() may be called while iterating over them.
class IEntityListSelection {
 public:
  virtual ~IEntityListSelection() = default;

  // Returns the entities that may be chosen next. Empty once as many as allowed are chosen.
  virtual std::vector<EntityID> AvailableSelections() const = 0;
  // Returns the chosen entities, usually in the order in which they were chosen.
  virtual std::vector<EntityID> PreviousSelections() const = 0;
  virtual std::vector<EntityID> ForcedSelections() const { return {}; }

  // Unless a class says otherwise, Select() throws std::logic_error if the entity isn't offered, and Unselect() if it
  // isn't chosen. Both then change nothing.
  virtual void Select(EntityID entity) = 0;
  virtual void Unselect(EntityID entity) = 0;

  // -1 stands for no limit.
  virtual int MinToSelect() const = 0;
  virtual int MaxToSelect() const = 0;

  // Returns the node to which choosing this entity would lead, or nullptr.
  virtual SelectionNode* PeekNode(EntityID entity) const = 0;
};

// How strongly the rules recommend the entities of a choice.
class IHintedEntitySelection {
 public:
  using Strengths = OrderedMap<EntityID, std::vector<TargetStrength>>;

  virtual ~IHintedEntitySelection() = default;

  // Returns how strongly the rules recommend the entity. If they give several strengths for it, returns the first one.
  // If they give none, returns Strong in the first step of a question, and Weak in later steps.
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

// The player chooses a number, or an item of a list by its index.
class ISingleIntegerChoice {
 public:
  virtual ~ISingleIntegerChoice() = default;

  std::optional<int> SelectedNumber() const { return selectedNumber; }
  // Replaces the number chosen before. The caller must make sure that `number` is on offer.
  virtual void Select(int number) { selectedNumber = number; }
  // Returns the node to which choosing this number would lead, or nullptr.
  virtual SelectionNode* PeekNode(int /*number*/) const { return nullptr; }

 protected:
  // Returns the chosen number as it is written into the answer: -1 if there is none.
  int numberOrNone() const { return selectedNumber.value_or(-1); }

  std::optional<int> selectedNumber;
};

// Choose one of several labeled buttons.
class ICustomChoice : public ISingleIntegerChoice {
 public:
  virtual const std::vector<std::shared_ptr<LocalizableText>>& Choices() const = 0;
  // Returns the entity on whose behalf the player chooses. Empty in later steps of a question.
  virtual EntityID SourceEntity() const { return {}; }
};

// Choose one of several buttons, each described by attributes.
class IArchetypeCustomChoice : public ISingleIntegerChoice {
 public:
  virtual const std::vector<std::shared_ptr<ReadOnlyAttributes>>& Buttons() const = 0;
  virtual EntityID SourceEntity() const = 0;
};

// For implementations of Select() and Unselect(): throw a std::logic_error that says why the entity is refused.
[[noreturn]] void RefuseSelect();
[[noreturn]] void RefuseUnselect();

}  // namespace client::match
