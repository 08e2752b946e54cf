#pragma once

#include <vector>

#include "game/records/objective.h"
#include "tutorials/script/stage.h"

// The beats that set the learner's goals and count towards them. The playmat keeps the goals, and the ids of those that
// are completed; the client shows every change.
//
// Counting for a goal that isn't listed does nothing. Else it fires "Objective_Changed". Once the count has come to the
// goal's maximum, "Objective_Completed" and "Objective_Completed_102" follow, and the learner may have won.
namespace tutorials {

Beat SetObjective(Objective objective);
// It begins at the learner's points. They complete it only when they are next counted.
Beat SetObjectiveWithCurrentScore(Objective objective);
// Those that were completed stay so.
Beat RemoveObjective(std::vector<int> ids);

// Counts on, unless the goal is completed.
Beat IncrementAndCompleteObjective(int id, int amount = 1);

// A count that falls below the maximum opens the goal again.
using Measure = int (*)(const Stage&);
Beat SetAndCompleteObjective(int id, Measure count);
// The learner's points.
Beat UpdateScoreForObjective(int id);
// The clearings that the learner rules.
Beat MoveCounterForObjective(int id);
// The roosts that have left their track.
Beat UpdateScoreForRoosts(int id);

}  // namespace tutorials
