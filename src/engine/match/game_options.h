#pragma once

#include <string>
#include <string_view>

#include "engine/engine.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"

namespace engine {

// The options that a match is started with: texts by key. Keys and values are case-sensitive. An option of the engine
// that is either on or off holds "True" or "False", and everything but exactly "True" means off.
using GameOptions = OrderedMap<std::string, std::string>;

// Names that the engine and the programs that run it use in match options. Games add their own.
namespace TCGameOptions {

inline constexpr std::string_view AILevel = "aiLevel";
inline constexpr std::string_view IsTutorial = "isTutorial";
inline constexpr std::string_view TutorialProgression = "TutorialProgression";
inline constexpr std::string_view MatchType = "matchType";
inline constexpr std::string_view GameType = "gameType";
inline constexpr std::string_view IsPassAndPlay = "isPassAndPlay";
inline constexpr std::string_view IsPBM = "isPBM";
inline constexpr std::string_view PBM = "PBM";
inline constexpr std::string_view Match = "match";
inline constexpr std::string_view SceneName = "sceneName";
inline constexpr std::string_view Tutorial = "tutorial";
inline constexpr std::string_view Default = "";
inline constexpr std::string_view AIPlayers = "AIPlayers";
inline constexpr std::string_view FriendGame = "FriendGame";
inline constexpr std::string_view WaitForPlayers = "waitForPlayers";
inline constexpr std::string_view CreatorID = "CreatorID";
inline constexpr std::string_view IsCampaign = "isCampaign";
inline constexpr std::string_view Scenario = "scenario";
inline constexpr std::string_view Timers = "Timers";

}  // namespace TCGameOptions

// Returns how many seconds a person has for a turn, according to the option "Timers". The default is 60. The options
// may come from another player's program, so a value that isn't a positive number is logged and ignored.
int TurnTimerSeconds(const GameOptions& options);

// How much weight a computer player gives to an ability.
struct AbilityWeightData {
  std::string ability;
  int weight = 0;

  std::string ToString() const;
  RECORD(AbilityWeightData);
};

}  // namespace engine
