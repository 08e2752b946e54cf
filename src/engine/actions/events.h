#pragma once

#include <string>

#include "engine/actions/action.h"
#include "engine/entities/opponent_reaction.h"

namespace engine {

class PlayerEntity;

// Something happens: `co_yield FireEvent("PostBattle", match);`. Whatever reacts to it (see When() in decorators.h)
// runs on the context of this action, and is done when the rule goes on.
ActionPtr FireEvent(std::string event, Match& match);

// Adds to the reactions that a player has yet to make.
ActionPtr AddReaction(PlayerEntity& player, OpponentReaction reaction);

}  // namespace engine
