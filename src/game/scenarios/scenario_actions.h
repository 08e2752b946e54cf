#pragma once

#include "engine/actions/action.h"
#include "game/enums.h"

// Steps that the scripts of scenarios are made of.
namespace game {

class KavonMatch;

// Gives the insurgents an officer, and a base with a warrior in a random corner of the board that has neither the keep
// nor a roost. Pieces that the supply lacks are left out.
ActionPtr CreateBaseAndWarriorInUnclaimed(KavonMatch& match);

// Records that the tasks of the scenario are done. A campaign isn't won while the playmat's CompletedScenarioTasks is
// false.
ActionPtr MarkScenarioTasksCompleted(KavonMatch& match);

// Returns an action that makes the player with the most points the winner. Of several such players, the first at the
// table wins. The faction `invalidFaction` can't win. If nobody else plays, there is no winner.
ActionPtr MarkHighScorerAsWinner(KavonMatch& match, Factions invalidFaction);

}  // namespace game
