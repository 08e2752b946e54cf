#pragma once

#include "engine/actions/action.h"
#include "game/game.h"

// What the players are told first.
namespace game {

class KavonMatch;

// Sends the state in which the game begins, and makes the record that is saved from now on.
ActionPtr OpenNewMatch(KavonMatch& match);

// Brings the players to where they were. Whoever plays on this device gets the state that it last had in full and all
// that was shown since; any other gets the state as it is.
ActionPtr OpenResumedMatch(KavonMatch& match);

}  // namespace game
