#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/actions/action.h"

namespace engine {

class CostAction;
using CostPtr = std::shared_ptr<CostAction>;

// An action that pays for something when it runs. Call CanBePaid() first to find out whether the player can afford it.
// Costs can be combined: `hasWarriors->Then(spendAction)`.
class CostAction : public Action {
 public:
  using Action::Action;

  // Returns whether the cost can be paid in this context. Changes nothing.
  virtual bool CanBePaid(const Context& context) const = 0;

  // Returns a cost that consists of this one and then `next`.
  CostPtr Then(CostPtr next);
  // Returns a cost that pays this one if possible, and else `alternative`.
  CostPtr Or(CostPtr alternative);

 protected:
  // Pays nothing by default, because some costs are only conditions.
  Steps<ActionPtr> execute() override { co_return; }

  CostPtr self() { return std::static_pointer_cast<CostAction>(shared_from_this()); }
};

// A condition whose result is already known when the action is made.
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

// A condition that depends on the context. Each call of CanBePaid() calls `predicate`, so the result can change.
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

// An action with a cost. Does nothing if the cost can't be paid. Otherwise the action runs first, and the cost is paid
// afterwards, but only if the action has succeeded.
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
