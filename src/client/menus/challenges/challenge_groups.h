#pragma once

#include <map>
#include <vector>

#include "client/menus/menus.h"
#include "client/shell/settings/constants.h"
#include "game/setup/match_init_data.h"

namespace client::menus {

// The presets of one category, easiest first. It is never empty.
using ChallengeGroup = std::map<KavonConstants::ChallengeDifficulties, const KavonMatchInitData*>;

// Groups the presets by category. The groups are in the order in which their categories first occur. Of two presets
// with the same category and difficulty, the first is used. A preset without a known difficulty is logged as an error
// and left out.
std::vector<ChallengeGroup> GroupChallenges(const std::vector<const KavonMatchInitData*>& presets);

// Returns the factions that the player may choose: only the one that the challenge fixes, or else those that it allows
// and no opponent has.
std::vector<Factions> FactionsToChooseFrom(const KavonMatchInitData& challenge);

}  // namespace client::menus
