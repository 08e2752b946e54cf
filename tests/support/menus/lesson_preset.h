#pragma once

#include <memory>
#include <string>

#include "game/setup/match_init_data.h"

namespace client::menus {

// What the menus would start for the scenario of a lesson. The program must be running.
std::shared_ptr<game::KavonMatchInitData> LessonPreset(const std::string& scenario);

}  // namespace client::menus
