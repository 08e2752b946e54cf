#pragma once

#include <optional>

#include "ai/ostrel/march_plan.h"

// Plans the marches of the industrial faction. Each planner ranks the clearings that serve its aim, and returns nullopt
// if none of them can be reached.
namespace ai::ostrel {

class Survey;

// Plans to reinforce the clearings that have too few guards.
std::optional<MarchAndAttackPlan> PlanMarchAndAttackForProtection(Survey& survey);
// Plans to rule a clearing that wood for buildings can reach, and to free a slot there if necessary.
// `expansionPressure` becomes the plan's score.
std::optional<MarchAndAttackPlan> PlanMarchAndAttackForExpansion(Survey& survey, Decimal expansionPressure);
// Plans to destroy buildings and tokens of other factions.
std::optional<MarchAndAttackPlan> PlanMarchAndAttackForRemoval(Survey& survey);

// Returns the best plan for protection, expansion or removal, combined with the second best if one march serves both.
std::optional<MarchAndAttackPlan> PlanMarchAndAttack(Survey& survey, Decimal expansionPressure);

}  // namespace ai::ostrel
