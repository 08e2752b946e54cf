#pragma once

#include <string>
#include <vector>

#include "client/shell/achievements/challenge_definition.h"

namespace client::shell {

// This game's achievements, lessons and scenarios, without progress. Files and the service rely on their numbers.
std::vector<ChallengeDefinition> KavonChallenges();

// The general event of having won all scenarios of the main campaign, and their names.
inline constexpr char ChallengerEvent[] = "challenger";
std::vector<std::string> MainCampaignScenarios();

}  // namespace client::shell
