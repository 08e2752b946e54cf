#pragma once

#include <memory>
#include <span>

#include "client/match/nodes/target_nodes.h"

// Makes the nodes for the steps of a question. A class of request or step without a node of its own gets the node of
// its base class. These functions throw std::invalid_argument if no base class has a node either, or if several have
// one.

namespace client::match {

// Makes the tree of nodes for a question, and returns its root. The caller must then call Enter() of the root.
std::shared_ptr<RootSelection> MakeSelection(const std::shared_ptr<const SelectionMessage>& request,
                                             IAnswerWriter& writer);

// Makes the node for a step of a question, and the chain of nodes that follows it.
std::unique_ptr<TargetInfoNode> MakeTargetNode(const TargetInformation& step, const TargetInfoNode::Place& place);

// Makes a chain of nodes for those of `steps` that the player is asked about, or returns nullptr if there are none.
// `mayCancel` only applies to the first node; all later ones can be canceled.
std::unique_ptr<TargetInfoNode> MakeTargetChain(std::span<const std::shared_ptr<TargetInformation>> steps,
                                                SelectionNode& parent, bool mayCancel = true);

}  // namespace client::match
