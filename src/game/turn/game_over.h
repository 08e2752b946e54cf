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

// Ends the match, for whatever reason it is over. Reports to achievements and analytics, and finally sends the results.
ActionPtr GameOver(KavonMatch& match);

// Returns the achievement events of one player for the end of the match. The "win" event of a faction is included even
// if the player has lost: it counts finished matches. `skerra` is the player entity of the decree faction, which knows
// whether there was any turmoil. Without it, the event for avoiding turmoil is left out.
std::vector<std::string> GameOverEventsForPlayer(const GameResultsEntry& entry, const GameResults& results,
                                                 const KavonPlayerEntity* skerra = nullptr);

}  // namespace game
