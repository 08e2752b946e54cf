/*
 * Builds the chain of later steps as each node is constructed, and passes over steps that the
 * player isn't asked about.
 */
#include "client/match/nodes/target_nodes.h"

#include "client/match/nodes/node_factory.h"

namespace client::match {

TargetInfoNode::TargetInfoNode(const TargetInformation& step, const Place& place)
    : SelectionNode(place.parent),
      step(step),
      mayCancel(place.mayCancel),
      next(adopt(MakeTargetChain(place.subsequent, *this))) {}

void TargetInfoNode::Enter(bool fromCancel) {
  clearState();
  if (step.selected) return;
  if (fromCancel) {
    // The choice is already cleared, so this goes straight to the parent.
    Root().Cancel();
  } else {
    Root().Advance();
  }
}

}  // namespace client::match
