#pragma once

#include <functional>
#include <vector>

#include "tutorials/script/stage.h"

// What must hold when an event happens, for a cue to take notice. One that a single lesson needs stands in its file.
namespace tutorials {

using Premise = std::function<bool(const Stage&)>;

// Turns count those of all players, from 0 on; the set-up belongs to the first.
Premise OnTurn(int turn);
Premise AfterTurn(int turn);
Premise IsInPhase(Phases phase);
// The cue of that number.
Premise HasRun(int number);

// Of the player whose turn it is.
bool HasActionsLeft(const Stage& stage);
Premise ActionsLeft(int amount);

// The first two don't hold of an objective that isn't listed.
Premise ObjectiveAt(int id, int current);
Premise ObjectiveAtOrGreater(int id, int current);
Premise ObjectiveCompleted(std::vector<int> ids);

// Warriors of whatever faction.
Premise NumUnitsAt(int zone, int amount);
// Of the clearing in which a battle is going on.
Premise IsInCombatArea(BuildingTypes building);
Premise IsInCombatArea(Suits suit);

}  // namespace tutorials
