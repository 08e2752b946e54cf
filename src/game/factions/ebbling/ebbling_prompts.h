#pragma once

#include "game/game.h"

// The prompts by which the client, computer players and lessons recognize the questions of the trading faction. More
// are in game/match/prompts.h, for example those for the buyers of services.
namespace game::EbblingPrompts {

inline constexpr const char* StartingWarrior =
    "kavon.varne.actions.EbblingCompanyActions.EbblingCompanySetup.ChooseStartingWarriorLocations";
inline constexpr const char* Daylight = "kavon.varne.actions.EbblingCompanyActions.DaylightChoice";
inline constexpr const char* FundsToLose =
    "kavon.varne.actions.EbblingCompanyActions.EbblingTradePostDestroyed.ChooseFundsToLose";

}  // namespace game::EbblingPrompts
