#pragma once

#include <memory>
#include <vector>

#include "game/setup/match_init_data.h"

namespace ai {

// All of content/presets, in their order.
std::vector<std::shared_ptr<game::KavonMatchInitData>> AllChallenges();

// A new game of one. Where the person may choose a faction, the seed does.
std::shared_ptr<game::KavonMatchInitData> GameOf(const game::KavonMatchInitData& challenge, int seed);

}  // namespace ai
