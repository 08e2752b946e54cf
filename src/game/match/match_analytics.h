#pragma once

#include "foundation/ids/typed_id.h"
#include "game/game.h"

namespace game {

class KavonMatch;
struct GameResults;

// Sends events about a match to the analytics service.
namespace MatchAnalytics {

void GameStarted(const KavonMatch& match);
void GameResigned(const KavonMatch& match, const AccountID& account, bool wasTimeout);
void GameEnded(const KavonMatch& match, const GameResults& results);

}  // namespace MatchAnalytics

}  // namespace game
