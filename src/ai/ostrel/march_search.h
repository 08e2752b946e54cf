#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "ai/ostrel/march_plan.h"

// Finds moves that bring enough warriors to a clearing without stripping the clearings that they leave.
namespace ai::ostrel {

class Site;
class Survey;

// How many warriors must stay in a clearing.
using StayRule = std::function<int(Site&)>;

struct March {
  MarchOrders first;
  MarchOrders second;  // IsDefined() returns false if one move is enough
};

// Returns the best march after which the target has at least `requiredWarriors` warriors. If the target already has
// that many, the march brings one more. Returns nullopt if `requiredWarriors` is below 1, or if no march is worth
// making.
//
// Prefers marches with one move to those with two. Among marches with equally many moves, prefers those that move fewer
// warriors. Only if that is equal, too, compares how useful the marches are.
std::optional<March> PlanBestCombatMarchTo(Site& target, int requiredWarriors, const StayRule& stay);

struct TargetClearing {
  Site* site;
  int warriorsNeeded;  // in addition to those that are already there
  std::optional<AttackOrders> attack;
  Decimal score;  // what the planner ranks it by
};

// Plans a march of one or two moves. Tries the targets in order, and skips those that can't be reached. While the plan
// has only one move, the search continues with the next target:
//
// - If that target also takes one move, and both moves can be combined, it becomes the plan's second move.
// - Otherwise, the march to that target replaces the plan.
//
// `stay` says how many warriors must stay in a clearing. It only applies until the plan has a move. After that, as many
// warriors stay as are needed for protection. The plan has no label, turn or score yet.
std::optional<MarchAndAttackPlan> PlanMarchAndAttackForTargetClearings(Survey& survey,
                                                                       const std::vector<TargetClearing>& targets,
                                                                       const StayRule& stay);

}  // namespace ai::ostrel
