#pragma once

#include "client/match/nodes/selection_node.h"
#include "foundation/util/seeded_random.h"

namespace client::match {

// Makes a choice that the node offers and advances; or, now and then and where it may, cancels.
void StepAtRandom(SelectionNode& node, SeededRandom& chance);

}  // namespace client::match
