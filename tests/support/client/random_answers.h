#pragma once

#include "client/match/nodes/selection_node.h"
#include "foundation/util/seeded_random.h"

namespace client::match {

// Makes a random choice among those that the node offers, and advances. If the player may leave the node, it sometimes
// cancels instead.
void StepAtRandom(SelectionNode& node, SeededRandom& chance);

}  // namespace client::match
