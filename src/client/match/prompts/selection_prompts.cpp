#include "client/match/prompts/selection_prompts.h"

#include <algorithm>

#include "client/match/data/piece_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/selection/offers.h"

namespace client::match {

bool SelectionPrompt::MayDismiss() const { return !Step || MayLeave(*Step); }

void SelectionPrompt::Dismiss() {
  if (MayDismiss() && !ComesAsSurprise) Withdraw();
}

void SelectionPrompt::Withdraw() {
  if (Resolved()) return;
  dismissed = true;
  markResolved();
}

void ChooseEntityPrompt::Resolve(EntityID result) {
  if (Resolved() || !result) return Withdraw();
  Result = result;
  markResolved();
}

bool MultiEntitySelectPrompt::Contains(EntityID choice) const { return std::ranges::count(picked, choice) > 0; }

void MultiEntitySelectPrompt::SetSelected(EntityID choice, bool selected) {
  std::erase(picked, choice);
  if (selected) picked.push_back(choice);
}

int MultiEntitySelectPrompt::EntityWeight(EntityID choice) const {
  const auto copy = std::ranges::find(Choices, choice, &EntityComponent::ID);
  const int* weight = Weights ? Weights->Find(copy == Choices.end() ? choice : RealID(**copy)) : nullptr;
  return weight ? *weight : 1;
}

int MultiEntitySelectPrompt::Count() const {
  int sum = 0;
  for (const EntityID& choice : picked) sum += EntityWeight(choice);
  return sum;
}

bool MultiEntitySelectPrompt::Resolvable() const {
  const int total = Count();
  if (!Weights) return MinToSelect <= total && total <= MaxToSelect;
  // The player can only confirm if no entity would still fit into the limits, not even a picked one for a second time.
  // So if the limit is 2, one entity with weight 1 isn't enough. Contains() always returns false here, because `picked`
  // has the IDs of the copies in the prompt, but the keys of Weights are the IDs of the originals.
  return std::ranges::none_of(*Weights, [&](const auto& entry) {
    const int weight = entry.second, then = total + weight;
    const bool helps = (MinToSelect <= then && then <= MaxToSelect) || (then < MinToSelect && weight > 0) ||
                       (then > MaxToSelect && weight < 0);
    return helps && !Contains(entry.first);
  });
}

void MultiEntitySelectPrompt::Resolve() {
  if (Resolvable() && !ComesAsSurprise) markResolved();
}

SelectIntegerForEntityPrompt::SelectIntegerForEntityPrompt(int minToSelect, int maxToSelect)
    : MinToSelect(minToSelect), MaxToSelect(maxToSelect) {
  SetResult(1);
}

void SelectIntegerForEntityPrompt::SetResult(int wanted) {
  number = std::min(std::max(wanted, MinToSelect), MaxToSelect);
}

}  // namespace client::match
