#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/actions/action.h"
#include "engine/entities/selection_filter.h"
#include "game/game.h"

namespace game {

class KavonMatch;
class MovePieces;

// What a lesson or a scenario adds to a match. Any of these functions may be empty.
struct ScenarioScript {
  // Returns the rules of the scenario, or the lesson itself. Called again when a match is resumed.
  std::function<ActionPtr(KavonMatch& match, bool isResume)> rules;
  // Returns the filters that steer what players choose.
  std::function<std::unique_ptr<PlayerSelectionFiltering>(KavonMatch& match)> filters;
  // Runs after each move that a player has made. If `undoMove` will need data, create an undo node that holds them, and
  // set `move->addedByScenario` to this node.
  std::function<Steps<ActionPtr>(MovePieces* move)> afterMove;
  // Undoes what `afterMove` did, once the pieces have moved back. Called for the undo node of the move and for each of
  // its children, so it must ignore nodes that `afterMove` hasn't written.
  std::function<Steps<ActionPtr>(Entity* note)> undoMove;
};

// Registers the script of a scenario. Call this when the program starts. All campaigns and challenges without a script
// of their own share the one that is registered as "Campaign".
void AddScenarioScript(std::string scenarioName, ScenarioScript script);

// Returns an empty script if the scenario has none.
const ScenarioScript& GetScenarioScript(std::string_view scenarioName);

}  // namespace game
