#pragma once

#include <string>
#include <vector>

#include "engine/actions/action.h"
#include "game/game.h"

namespace game {

class KavonMatch;
class KavonPlayerEntity;
struct GameResults;
struct GameResultsEntry;

// Ends the match, for whatever reason it is over: tells achievements and analytics, and at last the results.
ActionPtr GameOver(KavonMatch& match);

// What the end means for the achievements of one player. The name of a faction's win is told whether it has won or not.
// `skerra` is the player of that faction: only the table knows about their turmoil, and nothing is told of it without
// them.
std::vector<std::string> GameOverEventsForPlayer(const GameResultsEntry& entry, const GameResults& results,
                                                 const KavonPlayerEntity* skerra = nullptr);

}  // namespace game
