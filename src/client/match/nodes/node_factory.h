#pragma once

#include <memory>
#include <span>

#include "client/match/nodes/target_nodes.h"

// The one place that knows which node asks which class of request or step. A class without a node of its own gets that
// of its base. These throw std::invalid_argument for a class that has none, or whose bases have several.

namespace client::match {

// The whole tree of a question, not yet entered.
std::shared_ptr<RootSelection> MakeSelection(const std::shared_ptr<const SelectionMessage>& request,
                                             IAnswerWriter& writer);

// The node of a step, with those that follow it.
std::unique_ptr<TargetInfoNode> MakeTargetNode(const TargetInformation& step, const TargetInfoNode::Place& place);

// The chain of those steps that the player is asked for; none when there are none. Only its first node may refuse to
// be cancelled.
std::unique_ptr<TargetInfoNode> MakeTargetChain(std::span<const std::shared_ptr<TargetInformation>> steps,
                                                SelectionNode& parent, bool mayCancel = true);

}  // namespace client::match
