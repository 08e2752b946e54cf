#pragma once

#include <string>
#include <string_view>

#include "game/enums.h"

// The keys of the decree faction's questions. Computer players, lessons and the client recognize the questions by them.
namespace game::SkerraPrompts {

inline constexpr const char* ChooseStarting =
    "kavon.varne.actions.SkerraDynastiesActions.SkerraDynastiesSetup.ChooseStarting";
inline constexpr const char* ChooseLeader =
    "kavon.varne.actions.SkerraDynastiesActions.SkerraDynastiesSetup.ChooseLeader";
inline constexpr const char* ChooseDecrees = "kavon.varne.actions.SkerraDynastiesActions.ChooseDecrees";
inline constexpr const char* RestoreChoice = "kavon.varne.actions.SkerraDynastiesActions.RestoreSkerraChoice";

inline std::string Resolve(DecreeTypes column) {
  return "kavon.varne.actions.SkerraDynastiesActions.SkerraDynastiesDaylightAction_" + EnumUtil::ToString(column);
}

// The keys of the texts that announce turmoil. `Turmoil` is followed by "_" and the name of the decree column that
// can't be resolved. Each of the other keys stands for one reason.
inline constexpr const char* Turmoil =
    "kavon.varne.actions.SkerraDynastiesActions.SkerraDynastiesDaylightActionTurmoil";
inline constexpr const char* TurmoilNoWarriors = "recruit.trumoil.notEnoughWarriors";
inline constexpr const char* TurmoilNoControl = "build.turmoil.noControl";
inline constexpr const char* TurmoilNoSpots = "build.turmoil.noBuildableSpots";
inline constexpr const char* TurmoilNoRoosts = "build.turmoil.noRoosts";
inline bool IsTurmoilNotice(std::string_view prompt) {
  return prompt.starts_with(Turmoil) || prompt == TurmoilNoWarriors || prompt == TurmoilNoControl ||
         prompt == TurmoilNoSpots || prompt == TurmoilNoRoosts;
}

// The `kind` of the step in which the player chooses the column of the decree for a card of the hand.
inline constexpr const char* AddToColumnKind = "SkerraDecreeToAddTo";

}  // namespace game::SkerraPrompts
