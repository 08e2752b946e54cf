#pragma once

#include "engine/actions/action.h"
#include "game/enums.h"

// Steps that the scripts of scenarios are made of.
namespace game {

class KavonMatch;

// Gives the insurgents a base with a warrior, and an officer, in a corner that neither the keep nor a roost has taken.
// Chance picks the corner. Of the three pieces, those are placed that the supply has.
ActionPtr CreateBaseAndWarriorInUnclaimed(KavonMatch& match);

// The tasks of the scenario are done, without which a campaign isn't won.
ActionPtr MarkScenarioTasksCompleted(KavonMatch& match);

// Ends a scenario by points: whoever has the most when this runs is the winner, of equals the first at the table. One
// faction is left out; if nobody else plays, nobody wins.
ActionPtr MarkHighScorerAsWinner(KavonMatch& match, Factions invalidFaction);

}  // namespace game
