#pragma once

#include <string>
#include <string_view>

#include "engine/engine.h"
#include "foundation/json/class_info.h"
#include "foundation/util/ordered_map.h"

namespace engine {

// A match is started with options: texts under keys. Letter case counts in both. A yes-or-no option holds "True" or
// "False", and only exactly "True" means yes.
using GameOptions = OrderedMap<std::string, std::string>;

// The keys that the engine and its hosts know. Games add their own.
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

// How many seconds a person has for a turn, by the option "Timers": 60 when it is absent. Other players' programs write
// the options, so a value that is no such number is logged and counts as absent.
int TurnTimerSeconds(const GameOptions& options);

// How much a computer player makes of an ability.
struct AbilityWeightData {
  std::string ability;
  int weight = 0;

  std::string ToString() const;
  RECORD(AbilityWeightData);
};

}  // namespace engine
