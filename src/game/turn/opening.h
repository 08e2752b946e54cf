#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

// Sends the players the first messages of a match.
namespace game {

class KavonMatch;

// Sends the state in which the match begins, and creates the record that is saved from now on.
ActionPtr OpenNewMatch(KavonMatch& match);

// Sends the current state of a resumed match to all players. A person who plays alone is first shown again what
// happened before the match was left: the last complete state that this person had seen, and the messages since then.
ActionPtr OpenResumedMatch(KavonMatch& match);

}  // namespace game
