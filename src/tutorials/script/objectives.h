#pragma once

#include <vector>

#include "game/records/objective.h"
#include "tutorials/script/stage.h"

// Elements of a lesson's script that set the learner's goals, and count the progress towards them. The playmat stores
// the goals and the ids of the completed ones, and the client shows every change.
//
// Counting does nothing if the goal isn't set. Otherwise it fires "Objective_Changed". If the count has reached the
// goal's maximum, it also fires "Objective_Completed" and an event with the goal's id, such as
// "Objective_Completed_102". Then it checks whether the learner has won.
namespace tutorials {

Beat SetObjective(Objective objective);
// Like SetObjective(), but counts from the learner's current victory points. Even if these already reach the goal's
// maximum, the goal is only completed at the next update, for example by UpdateScoreForObjective().
Beat SetObjectiveWithCurrentScore(Objective objective);
// Removes goals from the learner's list. If a goal was completed, ObjectiveCompleted() still holds for it.
Beat RemoveObjective(std::vector<int> ids);

// Adds `amount` to the count, unless the goal is completed.
Beat IncrementAndCompleteObjective(int id, int amount = 1);

using Measure = int (*)(const Stage&);
// Replaces the goal's count. If the new count is below the maximum, a completed goal is open again.
Beat SetAndCompleteObjective(int id, Measure count);
// Sets the goal's count to the learner's victory points.
Beat UpdateScoreForObjective(int id);
// Sets the goal's count to the number of clearings that the learner rules.
Beat MoveCounterForObjective(int id);
// Sets the goal's count to the number of roosts that have left the track of the Skerra.
Beat UpdateScoreForRoosts(int id);

}  // namespace tutorials
