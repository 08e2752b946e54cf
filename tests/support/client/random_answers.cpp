/*
 * Answers a question of the client with random choices. StepAtRandom either cancels or lets
 * choose() fill in the node, and then advances through the node's root. All randomness comes from
 * the generator passed in, so the same seed and the same questions lead to the same answers.
 */
#include "support/client/random_answers.h"

#include <stdexcept>
#include <vector>

#include "client/match/nodes/choice_roots.h"
#include "client/match/nodes/entity_target_nodes.h"
#include "client/match/selection/offers.h"

namespace client::match {
namespace {

// Both ends are included: between 1 and 4, it draws one of 4 numbers from 0 and adds 1.
int between(int least, int most, SeededRandom& chance) { return least + chance.Next(most - least + 1); }

int indexOf(const auto& list, SeededRandom& chance) { return chance.Next(static_cast<int>(list.size())); }

void choose(SelectionNode& node, SeededRandom& chance) {
  if (auto* entities = node.As<IEntityListSelection>()) {
    // The offers are fetched again after each selection, since selecting can change them. Once the
    // node may advance, each further selection is followed by an even chance to stop. Without
    // offers, nothing is selected.
    for (auto offered = entities->AvailableSelections(); !offered.empty(); offered = entities->AvailableSelections()) {
      entities->Select(offered[indexOf(offered, chance)]);
      if (node.MayAdvance() && chance.Next(2) == 0) break;
    }
  } else if (auto* groups = node.As<EntityGroupingTargetNode>()) {
    while (!node.MayAdvance()) groups->Select(groups->Available()[indexOf(groups->Available(), chance)]);
  } else if (auto* labelled = node.As<ICustomChoice>()) {
    labelled->Select(indexOf(labelled->Choices(), chance));
  } else if (auto* described = node.As<IArchetypeCustomChoice>()) {
    described->Select(indexOf(described->Buttons(), chance));
  } else if (auto* amount = node.As<IntChoiceRequiredNode>()) {
    amount->Select(between(amount->MinAmount(), amount->MaxAmount(), chance));
  } else if (auto* number = node.As<XTargetNode>()) {
    number->Select(between(number->Min(), number->Max(), chance));
  } else if (auto* prices = node.As<EbblingPricesRequiredNode>()) {
    EbblingPrices chosen;
    for (const auto service : {EbblingService::HandCard, EbblingService::Riverboats, EbblingService::Mercenaries}) {
      chosen[service] = between(1, 4, chance);
    }
    prices->Select(chosen);
  } else {
    // A new kind of question needs a branch above, or random play stops here.
    throw std::logic_error("No random answer is known for a question of the kind " + node.Kind());
  }
}

}  // namespace

void StepAtRandom(SelectionNode& node, SeededRandom& chance) {
  // Cancels about one time in six where that is possible. No number is drawn for nodes that can't
  // be cancelled.
  if (node.MayCancel() && chance.Next(6) == 0 && MayLeave(node)) return node.Root().Cancel();
  choose(node, chance);
  node.Root().Advance();
}

}  // namespace client::match
