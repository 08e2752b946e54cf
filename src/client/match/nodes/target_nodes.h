#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection_node.h"

// The later steps of a question. They form a chain, each the only child of the one before.

namespace client::match {

class TargetInfoNode : public SelectionNode {
 public:
  // Where a node stands in its chain.
  struct Place {
    SelectionNode* parent;
    bool mayCancel;
    std::span<const std::shared_ptr<TargetInformation>> subsequent;
  };

  // Returns the answer to this step, or nullptr if the player isn't asked about it.
  std::shared_ptr<TargetResponse> GetResponse() const { return step.selected ? getResponse() : nullptr; }
  const AccountID& Account() const { return step.accountID; }

  std::shared_ptr<LocalizableTextVariables> Prompt() const override { return step.targetPrompt; }
  const ReadOnlyAttributes& Attributes() const override { return orEmpty(step.attributes); }
  bool MayAdvance() const override { return !step.selected || satisfied(); }
  bool MayCancel() const override { return mayCancel; }
  SelectionNode* NodeToAdvanceTo() const override { return next; }
  // Clears the choice. If the player isn't asked about this step, goes on to the next one, or with `fromCancel`, back
  // to the previous one.
  void Enter(bool fromCancel) override;

 protected:
  // Keeps a reference to `step`, which exists as long as the question's RootSelection.
  TargetInfoNode(const TargetInformation& step, const Place& place);

  virtual bool satisfied() const = 0;
  virtual std::shared_ptr<TargetResponse> getResponse() const = 0;

 private:
  const TargetInformation& step;
  bool mayCancel;
  SelectionNode* next;
};

// A step whose choice is a number or an index.
template <class Choice>
class NumberStep : public TargetInfoNode, public Choice {
 public:
  SelectionNode* PeekNode(int) const override { return NodeToAdvanceTo(); }

 protected:
  using TargetInfoNode::TargetInfoNode;

  bool hasClearableState() const override { return this->selectedNumber.has_value(); }
  void clearState() override { this->selectedNumber.reset(); }
  std::shared_ptr<TargetResponse> getResponse() const override {
    return std::make_shared<IntTargetResponse>(this->numberOrNone());
  }
};

class XTargetNode : public NumberStep<ISingleIntegerChoice> {
 public:
  XTargetNode(const XTargetInformation& info, const Place& place) : NumberStep(info, place), info(info) {}

  int Min() const { return info.min; }
  int Max() const { return info.max; }

 private:
  bool satisfied() const override { return !info.forced || selectedNumber; }

  const XTargetInformation& info;
};

class CustomChoiceInfoNode : public NumberStep<ICustomChoice> {
 public:
  CustomChoiceInfoNode(const CustomChoiceTargetInformation& info, const Place& place)
      : NumberStep(info, place), info(info) {}

  const std::vector<std::shared_ptr<LocalizableText>>& Choices() const override { return info.choices; }
  const std::vector<std::shared_ptr<LocalizableText>>& Titles() const { return info.titles; }
  std::string Kind() const override { return std::string(info.Class().name); }

 private:
  bool satisfied() const override { return selectedNumber.has_value(); }

  const CustomChoiceTargetInformation& info;
};

}  // namespace client::match
