#pragma once

#include <memory>
#include <vector>

#include "game/setup/match_init_data.h"

namespace ai {

// Returns all challenges of content/presets, in their order.
std::vector<std::shared_ptr<game::KavonMatchInitData>> AllChallenges();

// Returns the settings of a new game of a challenge. Where the person may choose a faction, `seed` chooses it.
std::shared_ptr<game::KavonMatchInitData> GameOf(const game::KavonMatchInitData& challenge, int seed);

}  // namespace ai
