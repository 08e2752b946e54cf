#pragma once

#include <string>
#include <vector>

#include "client/shell/achievements/challenge_definition.h"

namespace client::shell {

// This game's achievements, lessons and scenarios, without progress. Files and the service rely on their ids.
std::vector<ChallengeDefinition> KavonChallenges();

// The GeneralEvent that is fired when all scenarios of the main campaign are won, and the names of these scenarios.
inline constexpr char ChallengerEvent[] = "challenger";
std::vector<std::string> MainCampaignScenarios();

}  // namespace client::shell
