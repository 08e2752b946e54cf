#pragma once

#include <map>
#include <vector>

#include "client/menus/menus.h"
#include "client/shell/settings/constants.h"
#include "game/setup/match_init_data.h"

namespace client::menus {

// The presets of one category, easiest first. It is never empty.
using ChallengeGroup = std::map<KavonConstants::ChallengeDifficulties, const KavonMatchInitData*>;

// In the order in which their categories first occur. Of two presets with one difficulty the earlier counts; one that
// names no difficulty is told in the log and left out.
std::vector<ChallengeGroup> GroupChallenges(const std::vector<const KavonMatchInitData*>& presets);

// What the person may play: the faction that the challenge fixes, or else those that it allows and no opponent has.
std::vector<Factions> FactionsToChooseFrom(const KavonMatchInitData& challenge);

}  // namespace client::menus
