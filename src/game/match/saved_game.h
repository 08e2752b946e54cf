#pragma once

#include <memory>

#include "game/setup/match_init_data.h"

namespace game {

// Returns the settings with which a saved game continues: configure a new match with them, and start it. If the game
// has a scenario, pass a copy of the scenario's settings as `settings`. The function completes this copy with the
// state, the options and the map of `record`. If `settings` has no seats, they are also taken from `record`.
//
// Throws std::invalid_argument if the record has no state, or if its active player has no seat.
std::shared_ptr<KavonMatchInitData> GetSavedGameMatchInitData(
    std::shared_ptr<SaveData> record,
    std::shared_ptr<KavonMatchInitData> settings = std::make_shared<KavonMatchInitData>());

}  // namespace game
