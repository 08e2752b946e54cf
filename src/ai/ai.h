#pragma once

#include "game/game.h"

// Opens the rooms beneath for the whole of this one.

namespace ai {
using namespace game;
}
