/*
 * Combines costs into trees: asking whether a combination can be paid, or paying it, passes the
 * question or the payment on to its children.
 */
#include "engine/actions/cost_action.h"

#include <algorithm>

namespace engine {

CostPtr CostAction::Then(CostPtr next) {
  return Make<CompositeCostAction>(std::vector{self(), std::move(next)}, match);
}

CostPtr CostAction::Or(CostPtr alternative) {
  return Make<AnyCostAction>(std::vector{self(), std::move(alternative)}, match);
}

bool CompositeCostAction::CanBePaid(const Context& context) const {
  // Without children this is true, whereas AnyCostAction gives false.
  return std::ranges::all_of(children, [&](const CostPtr& child) { return child->CanBePaid(context); });
}

Steps<ActionPtr> CompositeCostAction::execute() {
  for (const CostPtr& child : children) co_yield child;
}

bool AnyCostAction::CanBePaid(const Context& context) const {
  return std::ranges::any_of(children, [&](const CostPtr& child) { return child->CanBePaid(context); });
}

Steps<ActionPtr> AnyCostAction::execute() {
  // The choice is made afresh in each run. If the first child can't be paid but the second and
  // third can, only the second is paid.
  const auto payable =
      std::ranges::find_if(children, [this](const CostPtr& child) { return child->CanBePaid(*context); });
  if (payable != children.end()) co_yield *payable;
}

Steps<ActionPtr> CostedAction::execute() {
  if (!cost->CanBePaid(*context)) co_return;
  co_yield action;
  // The flag is read after the yield, because the action sets it while it runs.
  if (action->succeeded) co_yield cost;
}

}  // namespace engine
