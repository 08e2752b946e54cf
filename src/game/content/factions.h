#pragma once

#include <string_view>

#include "game/enums.h"

namespace game {

// Returns the text key for the name of a computer player of this faction. The faction must be one that can be played.
std::string_view AIPlayerName(Factions faction);

}  // namespace game
