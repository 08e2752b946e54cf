#pragma once

#include "game/game.h"

// The questions of the trading faction, as computer players know them. Those that lessons steer, and those to the
// buyers of services, stand in prompts.h.
namespace game::EbblingPrompts {

inline constexpr const char* StartingWarrior =
    "kavon.varne.actions.EbblingCompanyActions.EbblingCompanySetup.ChooseStartingWarriorLocations";
inline constexpr const char* Daylight = "kavon.varne.actions.EbblingCompanyActions.DaylightChoice";
inline constexpr const char* FundsToLose =
    "kavon.varne.actions.EbblingCompanyActions.EbblingTradePostDestroyed.ChooseFundsToLose";

}  // namespace game::EbblingPrompts
