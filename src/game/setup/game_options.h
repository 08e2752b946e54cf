#pragma once

#include <string_view>
#include <vector>

#include "engine/match/game_options.h"
#include "game/enums.h"

namespace game {

// The names of this game's options, in addition to those of the engine. The last three belong to a single player.
namespace KavonGameOptions {

using TCGameOptions::Scenario;
using TCGameOptions::Timers;
inline constexpr std::string_view RandomSuits = "RandomSuits";  // on if set to anything but "false"
inline constexpr std::string_view BannedFactions = "BannedFactions";
inline constexpr std::string_view AIDifficulty = "AIDifficulty";  // the computer players' level
// The beginning of several option names. AIPlayerMetadata.0, for example, describes the first computer player.
inline constexpr std::string_view AIPlayerMetadata = "AIPlayerMetadata";
inline constexpr std::string_view CoopMode = "CooperativeMode";
inline constexpr std::string_view ChosenMap = "ChosenMap";
inline constexpr std::string_view RandomFactions = "RandomFactions";
inline constexpr std::string_view Faction = "Faction";
inline constexpr std::string_view AdvancedMode = "AdvancedMode";
inline constexpr std::string_view AllowedRandomFactions = "AllowedRandomFactions";  // a mask in hexadecimal digits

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

// Returns the factions in a value of the option "BannedFactions", each once. The value lists the numbers or names of
// factions, separated by commas. It may come from another player's program, so anything in it that isn't a faction is
// logged and ignored.
std::vector<Factions> ReadBannedFactions(std::string_view value);

}  // namespace game
