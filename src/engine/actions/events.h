#pragma once

#include <string>

#include "engine/actions/action.h"
#include "engine/entities/opponent_reaction.h"

namespace engine {

class PlayerEntity;

// Fires an event: `co_yield FireEvent("PostBattle", match);`. This runs all actions that were registered for the event
// with When() (decorators.h), and waits until they have ended. They get the context of the action that fires the event,
// unless WithContext() sets another one.
ActionPtr FireEvent(std::string event, Match& match);

// Adds `reaction` to the reactions that the player still has to make.
ActionPtr AddReaction(PlayerEntity& player, OpponentReaction reaction);

}  // namespace engine
