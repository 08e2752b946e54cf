#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/actions/action.h"

namespace engine {

class CostAction;
using CostPtr = std::shared_ptr<CostAction>;

// An action that pays for something when it runs, and can tell beforehand whether it could. Costs can be combined:
// `hasWarriors->Then(spendAction)`.
class CostAction : public Action {
 public:
  using Action::Action;

  // Whether a run in that context would pay. Changes nothing.
  virtual bool CanBePaid(const Context& context) const = 0;

  // This cost and then the other one.
  CostPtr Then(CostPtr next);
  // This cost if it can be paid, else the alternative.
  CostPtr Or(CostPtr alternative);

 protected:
  // A condition pays nothing.
  Steps<ActionPtr> execute() override { co_return; }

  CostPtr self() { return std::static_pointer_cast<CostAction>(shared_from_this()); }
};

// Can be paid or not, as it was when this was made.
class BoolAction : public CostAction {
 public:
  BoolAction(bool value, Match& match) : CostAction(match), value(value) {}

  bool CanBePaid(const Context&) const override { return value; }

 private:
  bool value;
};

class NoCostAction : public BoolAction {
 public:
  explicit NoCostAction(Match& match) : BoolAction(true, match) {}
};

// Can be paid when a condition holds for the context.
class CheckPredicate : public CostAction {
 public:
  CheckPredicate(std::function<bool(const Context&)> predicate, Match& match)
      : CostAction(match), predicate(std::move(predicate)) {}

  bool CanBePaid(const Context& context) const override { return predicate(context); }

 private:
  std::function<bool(const Context&)> predicate;
};

// Several costs, all of which are paid, in their order.
class CompositeCostAction : public CostAction {
 public:
  CompositeCostAction(std::vector<CostPtr> children, Match& match) : CostAction(match), children(std::move(children)) {}

  bool CanBePaid(const Context& context) const override;

 protected:
  Steps<ActionPtr> execute() override;

  const std::vector<CostPtr> children;
};

// Several costs, of which the first that can be paid is paid.
class AnyCostAction : public CompositeCostAction {
 public:
  using CompositeCostAction::CompositeCostAction;

  bool CanBePaid(const Context& context) const override;

 private:
  Steps<ActionPtr> execute() override;
};

// An action with its price. When it can't be paid, nothing happens; it is paid after the action, and only when that has
// succeeded.
class CostedAction : public CostAction {
 public:
  CostedAction(ActionPtr action, CostPtr cost, Match& match)
      : CostAction(match), action(std::move(action)), cost(std::move(cost)) {}

  bool CanBePaid(const Context& context) const override { return cost->CanBePaid(context); }

 private:
  Steps<ActionPtr> execute() override;

  ActionPtr action;
  CostPtr cost;
};

}  // namespace engine
