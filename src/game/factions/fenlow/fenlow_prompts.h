/*
 * Names the questions that the turn's phases ask, with separate prompts for when no clearing can
 * be chosen.
 */
#pragma once

#include "game/game.h"

// The prompts by which the client, computer players and lessons recognize the questions of the insurgents.
namespace game::FenlowPrompts {

inline constexpr const char* Revolt =
    "kavon.varne.actions.FenlowAllianceActions.FenlowAllianceBirdsongAction.RevoltAction";
// Used when no clearing can revolt; the player is still asked, and may activate cards or undo.
inline constexpr const char* NoRevolt =
    "kavon.varne.actions.FenlowAllianceActions.FenlowAllianceBirdsongAction.RevoltAction.NoActions";
inline constexpr const char* Sympathy =
    "kavon.varne.actions.FenlowAllianceActions.FenlowAllianceBirdsongAction.SympathyAction";
// Used only if no ability but undo remains either; otherwise Prompts::BirdsongActivations is
// asked.
inline constexpr const char* NoSympathy =
    "kavon.varne.actions.FenlowAllianceActions.FenlowAllianceBirdsongAction.SympathyAction.NoActions";
inline constexpr const char* Daylight = "kavon.varne.actions.FenlowAllianceActions.FenlowAllianceDaylightAction";
inline constexpr const char* Mobilize = "kavon.varne.abilities.FenlowAllianceAbilities.MobilizeAbility";
// Replaced by Prompts::EndTurn when undo is the only choice.
inline constexpr const char* Evening = "kavon.varne.actions.FenlowAllianceActions.FenlowAllianceEveningAction";

}  // namespace game::FenlowPrompts
