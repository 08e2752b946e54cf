#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

// Steps that the scripts of scenarios are made of.
namespace game {

class KavonMatch;

// Gives the insurgents a base with a warrior, and an officer, in a corner that neither the keep nor a roost has taken.
// Chance picks the corner. Of the three pieces, those are placed that the supply has.
ActionPtr CreateBaseAndWarriorInUnclaimed(KavonMatch& match);

// The tasks of the scenario are done, without which a campaign isn't won.
ActionPtr MarkScenarioTasksCompleted(KavonMatch& match);

}  // namespace game
