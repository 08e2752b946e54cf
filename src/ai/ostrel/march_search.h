#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "ai/ostrel/march_plan.h"

// Which moves bring enough warriors to a clearing, without stripping those that they leave.
namespace ai::ostrel {

class Site;
class Survey;

// How many warriors must stay in a clearing.
using StayRule = std::function<int(Site&)>;

struct March {
  MarchOrders first;
  MarchOrders second;  // none where one move is enough
};

// The march after which the target holds at least so many warriors, if one is worth making. It moves a warrior in any
// case. One move is better than two, then fewer warriors are better than more, and only then the value counts.
std::optional<March> PlanBestCombatMarchTo(Site& target, int requiredWarriors, const StayRule& stay);

struct TargetClearing {
  Site* site;
  int warriorsNeeded;  // beside those that are there
  std::optional<AttackOrders> attack;
  Decimal score;  // what the planner ranks it by
};

// Fills one march with moves to the first of the targets that can be served. The rule says who stays only until a move
// is found; after that, all stay that are needed for protection. The plan has no label, turn or score yet.
std::optional<MarchAndAttackPlan> PlanMarchAndAttackForTargetClearings(Survey& survey,
                                                                       const std::vector<TargetClearing>& targets,
                                                                       const StayRule& stay);

}  // namespace ai::ostrel
