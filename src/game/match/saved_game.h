#pragma once

#include <memory>

#include "game/setup/match_init_data.h"

namespace game {

// The settings with which a saved game goes on: configure a new match with them, and start it. Where it has a scenario,
// give a copy of that one's settings; the record tells seats, options and map. Throws std::invalid_argument for a
// record without a state, or whose active player has no seat.
std::shared_ptr<KavonMatchInitData> GetSavedGameMatchInitData(
    std::shared_ptr<SaveData> record,
    std::shared_ptr<KavonMatchInitData> settings = std::make_shared<KavonMatchInitData>());

}  // namespace game
