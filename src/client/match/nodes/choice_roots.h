#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/match/nodes/choices.h"
#include "client/match/nodes/requests.h"
#include "client/match/nodes/selection_node.h"
#include "foundation/attributes/versioned_model.h"
#include "game/records/game_messages.h"

// Questions that are answered by a button, a number or prices.

namespace client::match {

// A question that is answered with a number, or with -1 if the player declines.
template <class Message, class Choice>
class NumberRoot : public RootFor<Message>, public Choice {
 public:
  NumberRoot(std::shared_ptr<const Message> request, IAnswerWriter& writer)
      : RootFor<Message>(std::move(request), writer) {}

  bool MayAdvance() const override { return hasClearableState(); }

 protected:
  bool hasClearableState() const override { return this->selectedNumber.has_value(); }
  void clearState() override { this->selectedNumber.reset(); }
  Value getResponseMessage() const override {
    return std::make_shared<GameCustomChoice>(this->message.gameID, this->numberOrNone(), this->message.counter);
  }
};

class CustomChoiceNode : public NumberRoot<CustomChoiceRequired, ICustomChoice> {
 public:
  using NumberRoot::NumberRoot;

  const std::vector<std::shared_ptr<LocalizableText>>& Choices() const override { return message.buttons; }
  EntityID SourceEntity() const override { return message.sourceEntity; }
  std::string Kind() const override { return message.kind; }
};

class ArchetypeCustomChoiceNode : public NumberRoot<ArchetypeCustomChoiceRequired, IArchetypeCustomChoice> {
 public:
  using NumberRoot::NumberRoot;

  const std::vector<std::shared_ptr<ReadOnlyAttributes>>& Buttons() const override { return message.buttons; }
  EntityID SourceEntity() const override { return message.sourceEntity; }
  std::string Kind() const override { return message.kind; }
  bool MayCancel() const override { return !message.forced.value_or(true); }
};

// Asks for a number. Version() changes when another number is chosen, and whenever the choice is cleared.
class IntChoiceRequiredNode : public NumberRoot<IntChoiceRequired, ISingleIntegerChoice>, public IVersionedModel {
 public:
  using NumberRoot::NumberRoot;

  int MinAmount() const { return message.min; }
  int MaxAmount() const { return message.amount; }
  EntityID SourceEntity() const { return message.sourceEntity; }

  // A number below 0 or above MaxAmount() clears the choice. The caller must check MinAmount().
  void Select(int number) override;

  std::string Kind() const override { return message.kind; }
  bool MayAdvance() const override { return selectedNumber || !message.forced; }
  std::uint64_t Version() const override { return version; }

 private:
  void clearState() override;

  std::uint64_t version = 0;
};

// The choice of one item of a list, then a chain of steps that depends on it.
class CustomChoiceWithTargetsNode : public NumberRoot<CustomChoiceWithTargetsRequired, ISingleIntegerChoice> {
 public:
  CustomChoiceWithTargetsNode(std::shared_ptr<const CustomChoiceWithTargetsRequired> request, IAnswerWriter& writer);

  const std::string& ChoiceKind() const { return message.choiceKind; }
  const std::vector<SerializedEntity>& Choices() const { return message.choices; }
  const std::vector<TargetPreference>& ChoicePreferences() const { return message.targetPreferences; }
  EntityID SourceEntity() const { return message.sourceEntity; }

  SelectionNode* PeekNode(int index) const override { return choiceTargets.at(static_cast<std::size_t>(index)); }
  bool MayAdvance() const override { return selectedNumber || !message.forced; }
  bool MayCancel() const override { return MayAdvance(); }
  SelectionNode* NodeToAdvanceTo() const override { return selectedNumber ? PeekNode(*selectedNumber) : nullptr; }
  void Enter(bool fromCancel) override;

 private:
  Value getResponseMessage() const override;

  std::vector<SelectionNode*> choiceTargets;
};

// Asks whether to replace the starting hand. The player must answer.
class MulliganChoiceNode : public RootFor<MulliganChoiceRequired> {
 public:
  MulliganChoiceNode(std::shared_ptr<const MulliganChoiceRequired> request, IAnswerWriter& writer)
      : RootFor(std::move(request), writer) {}

  std::optional<bool> MulliganChoice() const { return mulliganChoice; }
  void MakeMulliganChoice(bool mulligan) { mulliganChoice = mulligan; }

  bool MayAdvance() const override { return hasClearableState(); }
  bool MayCancel() const override { return hasClearableState(); }

 private:
  bool hasClearableState() const override { return mulliganChoice.has_value(); }
  void clearState() override { mulliganChoice.reset(); }
  Value getResponseMessage() const override { return Outgoing::GameMulliganChoice(message, *mulliganChoice); }

  std::optional<bool> mulliganChoice;
};

// Asks for the prices of the Ebbling faction's services. If the question offers an undo, an answer without prices
// undoes the last step.
class EbblingPricesRequiredNode : public RootFor<EbblingPricesRequired> {
 public:
  EbblingPricesRequiredNode(std::shared_ptr<const EbblingPricesRequired> request, IAnswerWriter& writer)
      : RootFor(std::move(request), writer) {}

  const EbblingPrices& CurrentPrices() const { return message.currentPrices; }
  void Select(EbblingPrices prices) { selectedPrices = std::move(prices); }
  bool CanUndoFromNode() const;

  std::string Kind() const override { return message.kind; }
  bool MayAdvance() const override { return !message.forced || selectedPrices; }
  bool MayCancel() const override { return !message.forced || CanUndoFromNode(); }

 private:
  bool hasClearableState() const override { return selectedPrices.has_value(); }
  void clearState() override { selectedPrices.reset(); }
  Value getResponseMessage() const override;

  std::optional<EbblingPrices> selectedPrices;
};

}  // namespace client::match
