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

// What a lesson or a scenario adds to a match. Each may be missing.
struct ScenarioScript {
  // The rules, or the lesson itself. They are asked for anew when a match is resumed.
  std::function<ActionPtr(KavonMatch& match, bool isResume)> rules;
  // How it steers what players choose.
  std::function<std::unique_ptr<PlayerSelectionFiltering>(KavonMatch& match)> filters;
  // What follows a move that a player has made. It notes down on `addedByScenario` what `undoMove` has to know.
  std::function<Steps<ActionPtr>(MovePieces* move)> afterMove;
  // Takes that back, when the pieces have gone back. Other nodes that hang beneath the move's are handed to it as well.
  std::function<Steps<ActionPtr>(Entity* note)> undoMove;
};

// Whoever has scripts enters them when the program starts, by the name of their scenario. All campaigns and challenges
// share the one that is entered as "Campaign".
void AddScenarioScript(std::string scenarioName, ScenarioScript script);

// An empty script for a scenario that has none.
const ScenarioScript& GetScenarioScript(std::string_view scenarioName);

}  // namespace game
