/*
 * Moves the current step of a question down and up its tree, and writes one answer at the end.
 * Advance() and Cancel() both lead either to moveToNode() or to answer(), after which the question
 * is closed.
 */
#include "client/match/nodes/selection_node.h"

#include <algorithm>
#include <stdexcept>

#include "client/match/nodes/answer_writer.h"
#include "client/match/nodes/target_nodes.h"
#include "foundation/attributes/attributes.h"

namespace client::match {

// Shares ownership with the root but points to this node.
std::shared_ptr<SelectionNode> SelectionNode::Share() { return {root->shared_from_this(), this}; }

bool SelectionNode::Cancelled() {
  const bool heldChoice = hasClearableState();
  clearState();
  return heldChoice;
}

const ReadOnlyAttributes& SelectionNode::orEmpty(const std::shared_ptr<ReadOnlyAttributes>& attributes) {
  static const ReadOnlyAttributes none;
  return attributes ? *attributes : none;
}

RootSelection::RootSelection(std::shared_ptr<const SelectionMessage> request, IAnswerWriter& writer)
    : SelectionNode(nullptr), request(std::move(request)), writer(writer) {
  // The base constructor had no parent to take the root from. Child nodes copy this pointer, so it
  // must be set before any are made.
  root = this;
}

void RootSelection::Advance() {
  if (closed) return;
  if (!current->MayAdvance()) throw std::logic_error("Attempt to Advance while the current node was unsatisfied.");
  const auto self = shared_from_this();  // sending the answer makes Selection release this tree
  if (SelectionNode* next = current->NodeToAdvanceTo()) {
    moveToNode(*next, false);
  } else {
    answer();
  }
}

void RootSelection::Cancel() {
  if (closed) return;
  if (!current->MayCancel()) throw std::logic_error("May not cancel!");
  const auto self = shared_from_this();
  // A choice is cleared first, and only a second Cancel() leaves the step.
  if (current->Cancelled()) return;
  if (SelectionNode* above = current->Parent()) {
    moveToNode(*above, true);
  } else {
    // Set before answer(), so that getResponseMessage() can already see it.
    declined = true;
    answer();
  }
}

void RootSelection::moveToNode(SelectionNode& node, bool fromCancel) {
  current = &node;
  node.Enter(fromCancel);
  // If Enter() has already moved on to another node, that move has raised the event.
  if (!closed && current == &node) OnChoiceEntered.Raise(node);
}

void RootSelection::answer() {
  writer.WriteAnswer(getResponseMessage());
  // Reached only if WriteAnswer() didn't throw; otherwise the question stays open.
  responseSent = closed = true;
  OnSelectionSent.Raise();
}

TargetResponses RootSelection::getResponses() const {
  TargetResponses responses;
  for (const SelectionNode* node = current; node; node = node->Parent()) {
    if (const auto* step = node->As<TargetInfoNode>()) {
      if (auto response = step->GetResponse()) responses.push_back(std::move(response));
    }
  }
  // The walk went from the current step up to the root, so the order is turned round.
  std::ranges::reverse(responses);
  return responses;
}

}  // namespace client::match
