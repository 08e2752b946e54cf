#pragma once

#include <string_view>

#include "game/enums.h"

namespace game {

// How a computer player of the faction is called: the key of the text. The faction must be one that can be played.
std::string_view AIPlayerName(Factions faction);

}  // namespace game
