#pragma once

#include "game/game.h"

// The keys of the cult's questions, by which computer players, lessons and the client recognize them. The question for
// the first outcast has the key Prompts::Outcast.
namespace game::VessaPrompts {

inline constexpr const char* ChooseStarting = "kavon.varne.actions.VessaCultActions.VessaCultSetup.ChooseStarting";
inline constexpr const char* SetupUndo = "kavon.varne.undo.vessaCultSetupUndo";
inline constexpr const char* Birdsong = "kavon.varne.actions.VessaCultActions.VessaCultBirdsongAction";
inline constexpr const char* Daylight = "kavon.varne.actions.VessaCultActions.VessaCultDaylightAction";
inline constexpr const char* Reveal = "kavon.varne.actions.VessaCultActions.RevealCardCost";

inline constexpr const char* Convert = "kavon.varne.abilities.VessaCultAbilities.CultConvertAbility";
inline constexpr const char* Crusade = "kavon.varne.abilities.VessaCultAbilities.CultCrusadeBattleAbility";
inline constexpr const char* Sanctify = "kavon.varne.abilities.VessaCultAbilities.CultSanctifyAbility";

inline constexpr const char* Build = "kavon.varne.abilities.VessaCultAbilities.CultBuildAbility";
inline constexpr const char* Recruit = "kavon.varne.abilities.VessaCultAbilities.CultRecruitAbility";
inline constexpr const char* Score = "kavon.varne.abilities.VessaCultAbilities.CultScoreAbility";

}  // namespace game::VessaPrompts
