#pragma once

#include <string_view>
#include <vector>

#include "engine/match/game_options.h"
#include "game/enums.h"

namespace game {

// The options of this game, beside those of the engine. The last three are told of a single player.
namespace KavonGameOptions {

using TCGameOptions::Scenario;
using TCGameOptions::Timers;
inline constexpr std::string_view RandomSuits = "RandomSuits";  // yes unless exactly "false"
inline constexpr std::string_view BannedFactions = "BannedFactions";
inline constexpr std::string_view AIDifficulty = "AIDifficulty";          // the computer players' level
inline constexpr std::string_view AIPlayerMetadata = "AIPlayerMetadata";  // begins the keys of packed seats
inline constexpr std::string_view CoopMode = "CooperativeMode";
inline constexpr std::string_view ChosenMap = "ChosenMap";
inline constexpr std::string_view RandomFactions = "RandomFactions";
inline constexpr std::string_view Faction = "Faction";
inline constexpr std::string_view AdvancedMode = "AdvancedMode";
inline constexpr std::string_view AllowedRandomFactions = "AllowedRandomFactions";  // as a mask

}  // namespace KavonGameOptions

// The values of the option "matchType".
namespace KavonMatchTypes {

inline constexpr std::string_view TutorialType = "Tutorial";
inline constexpr std::string_view AdvancedTutorialType = "AdvancedTutorial";
inline constexpr std::string_view ChallengeType = "Challenge";
inline constexpr std::string_view SoloType = "Solo";
inline constexpr std::string_view PassAndPlayType = "PassAndPlay";
inline constexpr std::string_view CasualType = "Casual";
inline constexpr std::string_view LiveType = "Live";

}  // namespace KavonMatchTypes

// The factions in a value of the option "BannedFactions", which names them by number or name between commas. Other
// players' programs write it: what names no faction is logged and left out, and a repeated one counts once.
std::vector<Factions> ReadBannedFactions(std::string_view value);

}  // namespace game
