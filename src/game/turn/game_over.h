#pragma once

#include <string>
#include <vector>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonMatch;
struct GameResults;
struct GameResultsEntry;

// Ends the match, for whatever reason it is over: tells achievements and analytics, and at last the results.
ActionPtr GameOver(KavonMatch& match);

// What the results mean for the achievements of one player. The name of a faction's win is told whether it has won or
// not.
std::vector<std::string> EventsOfResult(const GameResultsEntry& entry, const GameResults& results);

}  // namespace game
