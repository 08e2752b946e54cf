#pragma once

#include <optional>

#include "ai/ostrel/march_plan.h"

// What the industrial faction marches for. Each planner ranks the clearings that serve its aim, and has no plan where
// none of them can be reached.
namespace ai::ostrel {

class Survey;

// To reinforce the clearings that have too few guards.
std::optional<MarchAndAttackPlan> PlanMarchAndAttackForProtection(Survey& survey);
// To rule a clearing that wood can reach, and to clear a slot there if none is free. The pressure is the plan's score.
std::optional<MarchAndAttackPlan> PlanMarchAndAttackForExpansion(Survey& survey, Decimal expansionPressure);
// To destroy the buildings and tokens of others.
std::optional<MarchAndAttackPlan> PlanMarchAndAttackForRemoval(Survey& survey);

// The best of the three, together with the second best where one march has room for both.
std::optional<MarchAndAttackPlan> PlanMarchAndAttack(Survey& survey, Decimal expansionPressure);

}  // namespace ai::ostrel
