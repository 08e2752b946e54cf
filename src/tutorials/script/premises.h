#pragma once

#include <functional>
#include <vector>

#include "tutorials/script/stage.h"

// Conditions for cues: a cue ignores its event unless all of its premises hold. The files of the lessons define some
// further premises.
namespace tutorials {

using Premise = std::function<bool(const Stage&)>;

// Turns are counted from 0, over all players. The setup is part of turn 0.
Premise OnTurn(int turn);
Premise AfterTurn(int turn);
Premise IsInPhase(Phases phase);
// Holds if the cue with this number has run.
Premise HasRun(int number);

// These check the remaining actions of the player whose turn it is.
bool HasActionsLeft(const Stage& stage);
Premise ActionsLeft(int amount);

// ObjectiveAt() and ObjectiveAtOrGreater() don't hold if the objective isn't set.
Premise ObjectiveAt(int id, int current);
Premise ObjectiveAtOrGreater(int id, int current);
Premise ObjectiveCompleted(std::vector<int> ids);

// Holds if the zone has exactly `amount` warriors, of all factions together.
Premise NumUnitsAt(int zone, int amount);
// These check the clearing of the current battle.
Premise IsInCombatArea(BuildingTypes building);
Premise IsInCombatArea(Suits suit);

}  // namespace tutorials
